import jsQR from 'jsqr'
import { createHash } from 'node:crypto'
import sharp, { type Sharp } from 'sharp'
import { expect, test } from 'vitest'
import { defaultAvatar } from './pictures'
import { drawCard } from './qrCard'

async function read(picture: Sharp) {
  const { data, info } = await picture.ensureAlpha().raw().toBuffer({ resolveWithObject: true })
  return jsQR(new Uint8ClampedArray(data), info.width, info.height)?.data
}

test('a card is read in full size, small, and as a dim, tilted and blurred photo', async () => {
  const face = await defaultAvatar()
  for (let user = 0; user < 8; user++) {
    const key = createHash('md5').update(String(user)).digest('hex')
    const card = sharp(await drawCard(key, face))
    const photo = await card
      .clone()
      .resize(480)
      .linear(0.5, 30)
      .blur(2)
      .rotate(8, { background: '#333' })
      .jpeg({ quality: 50 })
      .toBuffer()
    expect(await Promise.all([card, card.clone().resize(180), sharp(photo)].map(read))).toEqual([key, key, key])
  }
})
