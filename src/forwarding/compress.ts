import * as a_js from '@/frame/a_js'
import { decode, type Size, toJpeg } from '@/platform/pictures'

export interface Pass {
  size: (picture: Size) => Size
  /** From 0 to 1. */
  quality: number
  /** In bytes; a larger result goes through the next pass. */
  enough?: number
}

/** Makes an upright JPEG of a picture. Each pass begins again from the picture itself, and the last one always counts. */
export async function compress(file: File, passes: Pass[]): Promise<File> {
  const picture = await decode(file)
  try {
    let result: Blob = file
    for (const { size, quality, enough = Infinity } of passes) {
      result = await toJpeg(picture, size(picture), quality)
      if (result.size <= enough) break
    }
    return new File([result], 'picture.jpg', { type: result.type })
  } finally {
    picture.close()
  }
}

/** For a picture that is taken along with a forward. */
export const forwardPasses = (): Pass[] => [
  {
    size: (picture) => a_js.scaled(picture, a_js.scaleTo(picture, a_js.newWH___W())),
    quality: a_js.isIOS() ? 0.99 : 0.98,
  },
]

/** For a picture that is published: none for a small one, which goes as it is. */
export function publishPasses({ size }: File): Pass[] {
  if (size <= a_js.newWH___size()) return []
  const quality = (canvas: number, bitmap: number, zip: number) =>
    (a_js.isIOS() ? zip : Math.min(canvas * 100, bitmap)) / 100
  const pass = (side: number, quality: number, enough?: number): Pass => ({
    size: (picture) => a_js.fitEvenInto(picture, side),
    quality,
    enough,
  })
  return [
    pass(
      a_js.newWH___first__compress(),
      quality(a_js.canvasQuality(), a_js.bmpSaveQuality(), a_js.zipCompressQuality()),
      a_js.gap_size_of_second_compress(),
    ),
    pass(
      a_js.newWH___second__compress(),
      quality(a_js.second_canvasQuality(), a_js.second_bmpSaveQuality(), a_js.second_zipCompressQuality()),
      a_js.gap_size_of_third_compress(),
    ),
    pass(
      a_js.newWH___third__compress(),
      quality(a_js.third_canvasQuality(), a_js.third_bmpSaveQuality(), a_js.third_zipCompressQuality()),
    ),
  ]
}
