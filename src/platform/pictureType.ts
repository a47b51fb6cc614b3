/** How the files of pictures begin. */
const KINDS: [type: string, beginning: RegExp][] = [
  ['image/jpeg', /^\xff\xd8\xff/],
  ['image/png', /^\x89PNG/],
  ['image/gif', /^GIF8/],
  ['image/webp', /^RIFF[^]{4}WEBP/],
  ['image/heic', /^[^]{4}ftyp(hei|hev|mif1|msf1)/],
  ['image/avif', /^[^]{4}ftypavi/],
  ['image/bmp', /^BM/],
  ['image/tiff', /^(II\*\0|MM\0\*)/],
]

/** What kind of picture a file is, whatever it is called; nothing for a file that is none. */
export async function pictureType(file: Blob): Promise<string | undefined> {
  const beginning = String.fromCharCode(...new Uint8Array(await file.slice(0, 16).arrayBuffer()))
  return KINDS.find(([, pattern]) => pattern.test(beginning))?.[0]
}
