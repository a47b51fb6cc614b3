export interface Size {
  width: number
  height: number
}

/**
 * Reads a picture as it is seen: the browser has turned it upright by then, and its width and height are the upright
 * ones. `close()` gives its memory back.
 */
export const decode = (content: Blob): Promise<ImageBitmap> =>
  createImageBitmap(content, { imageOrientation: 'from-image' })

/** Draws the picture in that size and encodes it as JPEG, `quality` from 0 to 1. */
export async function toJpeg(picture: ImageBitmap, { width, height }: Size, quality: number): Promise<Blob> {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  try {
    const surface = canvas.getContext('2d')!
    surface.imageSmoothingQuality = 'high'
    // JPEG has no transparency: what shows through would turn black.
    surface.fillStyle = '#fff'
    surface.fillRect(0, 0, width, height)
    surface.drawImage(picture, 0, 0, width, height)
    return await new Promise((resolve, reject) => {
      const done = (result: Blob | null) =>
        result ? resolve(result) : reject(new Error('the picture was not encoded'))
      canvas.toBlob(done, 'image/jpeg', quality)
    })
  } finally {
    // Phones hold a canvas's memory long after the last use of it.
    Object.assign(canvas, { width: 0, height: 0 })
  }
}

export const isPicture = (content: Blob): Promise<boolean> =>
  decode(content).then(
    (picture) => {
      picture.close()
      return true
    },
    () => false,
  )
