/*
 * Draws cards for eight different keys and checks that a reader gets each key back from three
 * pictures of its card: the full one, a small one and one spoilt like a poor photo. It covers the
 * drawing as a whole, since the face in the middle and the restyled corner marks both take away
 * from what a reader has to go by.
 */
import { createHash } from 'node:crypto'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { defaultAvatar } from './pictures'
import { drawCard } from './qrCard'
import { readCode } from './readCode'

test('a card is read in full size, small, and as a dim, tilted and blurred photo', async () => {
  const face = await defaultAvatar()
  for (let user = 0; user < 8; user++) {
    // A hash of the counter gives 32 hexadecimal characters, as long as the keys from
    // `randomText`. The keys differ from each other but are the same in every run, so a failure
    // can be repeated.
    const key = createHash('md5').update(String(user)).digest('hex')
    const card = await drawCard(key, face)
    // Half the size, and less contrast: `linear(0.5, 30)` turns white 255 into about 158 and the
    // dark 28 into 44. Blur, a tilt of 8 degrees and strong compression come on top.
    const photo = await sharp(card)
      .resize(480)
      .linear(0.5, 30)
      .blur(2)
      .rotate(8, { background: '#333' })
      .jpeg({ quality: 50 })
      .toBuffer()
    // From 960 pixels down to 180, so each module of the code is left with less than a fifth of
    // its width.
    const small = await sharp(card).resize(180).toBuffer()
    // `Promise.all` keeps the order, so a wrong or missing entry tells which of the three pictures
    // could not be read.
    expect(await Promise.all([card, small, photo].map(readCode))).toEqual([key, key, key])
  }
})
