import ExifReader from 'exifreader'
import { fetchRemote } from '@/pictures/cache'
import { showLogs } from '@/platform/log'

interface Options {
  /** An address, the text of a data address, or an element. */
  image: string | HTMLImageElement
  /** Gets the upright picture as the text of a data address. */
  onFix?: (picture: string) => void
}

/** Makes an upright PNG of a picture. Of one that can't be read there is none. */
export function ImageOrientationFix({ image, onFix = () => {} }: Options) {
  const tags: Record<string, unknown> = {}

  async function fix() {
    const file = await fetchRemote(typeof image === 'string' ? image : image.src)
    for (const [name, { value }] of Object.entries(ExifReader.load(await file.arrayBuffer()))) tags[name] = value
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
