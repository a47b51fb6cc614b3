import sharp from 'sharp'
import { BitMap } from '../src/legacy/scripts/BitMap'
import { expect, test } from './modules'
import { fingersOn } from './touch'

test('a photo taken on its side becomes an upright PNG', async ({ load }) => {
  const side = { create: { width: 40, height: 30, channels: 3, background: 'red' } } as const
  const photo = await sharp(side).jpeg().withMetadata({ orientation: 6 }).toBuffer()
  const orientation = await load('orientation')
  const { before, after, picture } = await orientation.evaluate(
    async ({ ImageOrientationFix }, image) => {
      let before = 0
      const picture = await new Promise<string>((onFix) => {
        before = Object.keys(ImageOrientationFix({ image, onFix }).getExif()).length
      })
      const after = await new Promise<unknown>((resolve) => {
        const fixer = ImageOrientationFix({ image, onFix: () => resolve(fixer.getExif().Orientation) })
      })
      return { before, after, picture }
    },
    `data:image/jpeg;base64,${photo.toString('base64')}`,
  )
  expect([before, after]).toEqual([0, 6])
  const bytes = Buffer.from(picture.replace('data:image/png;base64,', ''), 'base64')
  expect(await sharp(bytes).metadata()).toMatchObject({ format: 'png', width: 30, height: 40 })
})

test('pictures of kinds that say nothing of their side become PNGs, too', async ({ load }) => {
  const bitmap = new BitMap()
  bitmap.create(3, 2, 0xff0000)
  const drawing = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="3" height="2"/>')}`
  const orientation = await load('orientation')
  for (const image of [bitmap.toBase64(), drawing]) {
    const picture = await orientation.evaluate(
      ({ ImageOrientationFix }, image) => new Promise<string>((onFix) => ImageOrientationFix({ image, onFix })),
      image,
    )
    const png = Buffer.from(picture.replace('data:image/png;base64,', ''), 'base64')
    expect(await sharp(png).metadata()).toMatchObject({ format: 'png', width: 3, height: 2 })
  }
})

test('a picture lies where one finger or two have dropped it; a tap tilts it and puts it back at its own size', async ({
  load,
  page,
}) => {
  const gestures = await load('gestures')
  page.on('dialog', (dialog) => dialog.accept())
  await gestures.evaluate(({ start }) => {
    document.body.innerHTML = '<div id="picture" class="imgAnimation" style="width: 300px; height: 300px">'
    start()
  })
  const picture = page.locator('#picture')
  const drag = async (x: number, y: number) => {
    await page.mouse.move(100, 100)
    await page.mouse.down()
    await page.mouse.move(100 + x, 100 + y, { steps: 5 })
    // Longer than a swipe.
    await page.waitForTimeout(300)
    await page.mouse.up()
  }
  const place = async () => Object.values((await picture.boundingBox())!).map(Math.round)
  const [x, y, ...size] = await place()
  await drag(30, 20)
  await drag(10, 10)
  await expect.poll(place).toEqual([x! + 40, y! + 30, ...size])

  // They turn about each other; their middle moves by 20 and 50.
  const fingers = await fingersOn(page)
  await fingers.drag(
    [
      [100, 150],
      [170, 150],
    ],
    [
      [200, 150],
      [170, 250],
    ],
  )
  await expect.poll(place).toEqual([x! + 60, y! + 80, ...size])
  await page.mouse.click(150, 150)
  await expect(picture).toHaveText(/rotate3d\(1,0,0,25deg\)/)
  await expect.poll(place).toEqual([x! + 60, y! + 80, ...size])
  await expect(picture).toHaveClass('animate')
})
