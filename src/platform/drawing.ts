import type { Size } from './pictures'

/** Draws the picture in that size. JPEG has no transparency: what shows through would turn black. */
export function draw(
  canvas: HTMLCanvasElement | OffscreenCanvas,
  picture: ImageBitmap | HTMLImageElement,
  { width, height }: Size,
) {
  Object.assign(canvas, { width, height })
  const surface = canvas.getContext('2d') as CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D
  surface.imageSmoothingQuality = 'high'
  surface.fillStyle = '#fff'
  surface.fillRect(0, 0, width, height)
  surface.drawImage(picture, 0, 0, width, height)
}
