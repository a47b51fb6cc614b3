import type { Page } from '@playwright/test'
import sharp from 'sharp'

/** A photo of one colour. */
export const picture = (name: string, background: string) =>
  sharp({ create: { width: 60, height: 40, channels: 3, background } })
    .jpeg()
    .toBuffer()
    .then((buffer) => ({ name, mimeType: 'image/jpeg', buffer }))

export const somePictures = (count: number) =>
  Promise.all(Array.from({ length: count }, (_, at) => picture(`${at}.jpg`, `rgb(${at * 25},90,40)`)))

/** Chooses pictures in the phone's gallery, for the button that asks for them. */
export async function choosePictures(
  page: Page,
  wanted: number | Awaited<ReturnType<typeof somePictures>>,
  button: string,
) {
  const files = typeof wanted === 'number' ? await somePictures(wanted) : wanted
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: button }).tap()
  await page.getByRole('button', { name: '从相册中选择' }).tap()
  await (await chooser).setFiles(files)
}
