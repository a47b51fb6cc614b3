import { draw } from './drawing'
import type { Drawing } from './pictures'
import { answer } from './workers'

let picture: ImageBitmap

/** Works on one picture: gives the size of a file, and from then on a JPEG for each drawing. */
answer(async (question: Blob | Drawing) => {
  if (question instanceof Blob) {
    picture = await createImageBitmap(question)
    return { width: picture.width, height: picture.height }
  }
  // eslint-disable-next-line compat/compat -- `pictures.ts` asks only where there is one.
  const canvas = new OffscreenCanvas(1, 1)
  draw(canvas, picture, question)
  return canvas.convertToBlob({ type: 'image/jpeg', quality: question.quality })
})
