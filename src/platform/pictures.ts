import { draw } from './drawing'
import { openQueue } from './inTurn'
import { inTime } from './isPicture'
import { withoutMetadata } from './metadata'
// Within this script: a photo may be picked where there is no network to fetch another one.
import PictureWorker from './pictureWorker?worker&inline'
import { ask } from './workers'

export interface Size {
  width: number
  height: number
}

export interface Drawing extends Size {
  /** From 0 to 1. */
  quality: number
}

/** One try at making a picture ready to be sent. */
export interface Pass {
  /** Without it the picture stays as it is, where every phone can show it, but tells no more than what is seen. */
  fit?: (picture: Size) => Drawing
  /** In bytes; a larger result goes through the next pass. */
  enough?: number
}

/** An iPhone draws hardly more at once. */
export const MOST_PIXELS = 16_500_000

interface OpenPicture {
  /** As it is seen: upright. */
  size: Size
  toJpeg(drawing: Drawing): Promise<Blob>
  close(): void
}

const queue = openQueue()

/**
 * Makes an upright JPEG of a picture, beside the page. Each pass begins again from the picture itself, and the last one
 * always counts. Pictures take turns: an open photo takes 50 MB.
 */
export const preparePicture = (file: Blob, passes: Pass[], signal?: AbortSignal): Promise<File> =>
  queue(() => prepare(file, passes, signal))

async function prepare(file: Blob, passes: Pass[], signal?: AbortSignal) {
  const goOn = () => {
    if (signal?.aborted) throw new DOMException('no longer wanted', 'AbortError')
  }
  goOn()
  // iPhones draw in workers since iOS 16.4.
  const picture = await (typeof OffscreenCanvas === 'undefined' ? openInPage(file) : openInWorker(file))
  try {
    let result: Blob | undefined
    for (const { fit, enough = Infinity } of passes) {
      goOn()
      result = await (fit ? picture.toJpeg(fit(picture.size)) : asItIs(file, picture.size))
      if (result && result.size <= enough) break
    }
    goOn()
    if (!result) throw new Error('the picture can’t stay as it is')
    return new File([result], 'picture.jpg', { type: result.type })
  } finally {
    picture.close()
  }
}

const asItIs = (file: Blob, { width, height }: Size) =>
  width * height > MOST_PIXELS ? undefined : withoutMetadata(file)

async function openInWorker(file: Blob): Promise<OpenPicture> {
  const worker = new PictureWorker()
  const close = () => worker.terminate()
  try {
    return {
      size: await inTime(ask<Size>(worker, file)),
      toJpeg: (drawing) => inTime(ask<Blob>(worker, drawing)),
      close,
    }
  } catch (error) {
    close()
    throw error
  }
}

async function openInPage(file: Blob): Promise<OpenPicture> {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  await inTime(image.decode()).finally(() => URL.revokeObjectURL(image.src))
  return {
    size: { width: image.naturalWidth, height: image.naturalHeight },
    toJpeg: (drawing) => toJpeg(image, drawing),
    close: () => image.removeAttribute('src'),
  }
}

async function toJpeg(picture: HTMLImageElement, drawing: Drawing): Promise<Blob> {
  const canvas = document.createElement('canvas')
  try {
    draw(canvas, picture, drawing)
    return await new Promise((resolve, reject) => {
      const done = (result: Blob | null) =>
        result ? resolve(result) : reject(new Error('the picture was not encoded'))
      canvas.toBlob(done, 'image/jpeg', drawing.quality)
    })
  } finally {
    // Phones hold a canvas's memory long after the last use of it.
    Object.assign(canvas, { width: 0, height: 0 })
  }
}

/** The picture as the text of a data address. */
export const dataAddressOf = (picture: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(picture)
  })
