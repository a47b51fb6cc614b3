import { ask } from './workers'

/**
 * Shows the camera in the element and gives the text of the first QR or bar code that comes into view, or nothing when
 * the signal ends first. Fails where there is no camera, or where the user doesn't allow it.
 */
export async function scanCode(video: HTMLVideoElement, signal: AbortSignal): Promise<string | undefined> {
  const camera = await navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } },
  })
  const stop = () => {
    for (const track of camera.getTracks()) track.stop()
    video.srcObject = null
  }
  signal.addEventListener('abort', stop)
  const reader = openReader()
  try {
    Object.assign(video, { srcObject: camera, muted: true, playsInline: true })
    while (!signal.aborted) {
      // The phone pauses the picture while another app is in front.
      await video.play().catch(() => {})
      const text = video.readyState >= video.HAVE_CURRENT_DATA ? await reader.read(video) : undefined
      if (text !== undefined && !signal.aborted) return text
      await new Promise((resolve) => setTimeout(resolve, 100))
    }
  } catch (error) {
    if (!signal.aborted) throw error
  } finally {
    signal.removeEventListener('abort', stop)
    stop()
    reader.close()
  }
}

/** Gives the text of the code in a picture, or nothing when there is none. */
export async function readCode(picture: Blob): Promise<string | undefined> {
  const reader = openReader()
  try {
    return await reader.read(picture)
  } finally {
    reader.close()
  }
}

/** Uses the browser's own detector, else ours: some phones have one that knows no codes, or one that always fails. */
function openReader() {
  let own = findDetector()
  let worker: Worker | undefined

  async function firstCode(image: ImageBitmap): Promise<string | undefined> {
    const detector = await own
    if (detector) {
      try {
        return (await detector.detect(image))[0]?.rawValue
      } catch {
        own = Promise.resolve(undefined)
      }
    }
    worker ??= new Worker(new URL('./codeWorker.ts', import.meta.url), { type: 'module' })
    return ask(worker, readPixels(image))
  }

  return {
    async read(source: Blob | HTMLVideoElement): Promise<string | undefined> {
      const image = await createImageBitmap(source)
      try {
        return await firstCode(image)
      } finally {
        image.close()
      }
    },
    close: () => worker?.terminate(),
  }
}

/** What is used of the browser's own detector. */
interface Detector {
  new (): { detect(image: ImageBitmap): Promise<{ rawValue: string }[]> }
  getSupportedFormats(): Promise<string[]>
}

async function findDetector() {
  const { BarcodeDetector: Own } = window as { BarcodeDetector?: Detector }
  const kinds: string[] | undefined = await Own?.getSupportedFormats().catch(() => [])
  return kinds?.includes('qr_code') ? new Own!() : undefined
}

/** Codes are clear enough at 3 megapixels, and a photo has 12. */
function readPixels(image: ImageBitmap): ImageData {
  const scale = Math.min(1, 2000 / Math.max(image.width, image.height))
  const width = Math.ceil(image.width * scale)
  const height = Math.ceil(image.height * scale)
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const surface = canvas.getContext('2d', { willReadFrequently: true })!
  surface.drawImage(image, 0, 0, width, height)
  return surface.getImageData(0, 0, width, height)
}
