import { draw } from './drawing'
import type { Drawing } from './pictures'

/** Works on one picture: is sent its file and answers its size, then answers each drawing with a JPEG. */
let picture: ImageBitmap

async function answer(question: Blob | Drawing) {
  if (question instanceof Blob) {
    picture = await createImageBitmap(question)
    return { width: picture.width, height: picture.height }
  }
  const canvas = new OffscreenCanvas(1, 1)
  draw(canvas, picture, question)
  return canvas.convertToBlob({ type: 'image/jpeg', quality: question.quality })
}

onmessage = ({ data }: MessageEvent<Blob | Drawing>) =>
  answer(data).then(
    (answer) => postMessage({ answer }),
    (error) => postMessage({ failure: String(error) }),
  )
