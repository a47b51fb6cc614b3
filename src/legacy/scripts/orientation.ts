import ExifReader from 'exifreader'
import { showLogs } from '@/platform/log'
import { fetchFile } from '@/platform/transfer'

interface Options {
  /** An address, the text of a data address, or an element. */
  image: string | HTMLImageElement
  /** Gets the upright picture as the text of a data address. */
  onFix?: (picture: string) => void
}

/** What the picture's file says of it. Some kinds say nothing. */
function tagsIn(file: ArrayBuffer) {
  try {
    return Object.entries(ExifReader.load(file))
  } catch {
    return []
  }
}

/** Makes an upright PNG of a picture. Of one that can't be read there is none. */
export function ImageOrientationFix({ image, onFix = () => {} }: Options) {
  const tags: Record<string, unknown> = {}

  async function fix() {
    const file = await fetchFile(typeof image === 'string' ? image : image.src)
    for (const [name, { value }] of tagsIn(await file.arrayBuffer())) tags[name] = value
    // Browsers turn it upright themselves.
    const picture = new Image()
    picture.src = URL.createObjectURL(file)
    await picture.decode().finally(() => URL.revokeObjectURL(picture.src))
    const canvas = document.createElement('canvas')
    Object.assign(canvas, { width: picture.naturalWidth, height: picture.naturalHeight })
    canvas.getContext('2d')!.drawImage(picture, 0, 0)
    onFix(canvas.toDataURL())
  }

  fix().catch((error: Error) => showLogs(`图片没有转正: ${error.message}`))
  return { getExif: () => tags }
}
