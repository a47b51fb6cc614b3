import sharp from 'sharp'
import { type Call, type Commands, done, refuse, type UploadedFile } from './commands'
import type { Store } from './database'
import { randomText } from './random'
import type { Service } from './service'

interface Grant {
  token: string
  key: string
  user_id: number
  purpose: keyof typeof PLACES
  /** The item and the place in it that the picture is for; or the message. */
  target: number
  slot: number
}

/** Puts a stored file where its grant says. */
const PLACES = {
  avatar: (store: Store, { key, user_id }: Grant) => store.update('users', user_id, { avatar: key }),
  promotion_qr: (store: Store, { key, user_id }: Grant) => store.update('users', user_id, { promotion_qr: key }),
  item: (store: Store, { key, target, slot }: Grant, size: string) =>
    store.insert('item_pictures', { item_id: target, slot, file: key, size }, 'or replace'),
  picture_message: arrive,
  voice_message: arrive,
}

/**
 * From now on the message counts as sent. Its receiver may have what was written after it, and asks for what comes after
 * that: so it arrives under a number of its own, which an empty message keeps from being given to another.
 */
function arrive(store: Store, { key, target }: Grant) {
  const { id: arrived } = store.run(
    `insert into messages (sender, receiver, type, arrived, created_at)
     select sender, receiver, type, 0, created_at from messages where id = ?`,
    target,
  )
  store.run('update messages set file = ?, arrived = ? where id = ?', key, arrived, target)
  store.run(
    'update conversations set hidden = 0 where (user_id, peer) = (select receiver, sender from messages where id = ?)',
    target,
  )
}

const NO_GRANT = '上传许可无效或已过期'
const GRANT_LIFE = 60 * 60_000
const LONGEST_PICTURE = 20_000_000
const TYPES = ['image/jpeg', 'image/png', 'image/webp', 'image/gif', 'image/avif']

/** Lets one file be uploaded, once. */
export function grantUpload({ store }: Service, userId: number, purpose: Grant['purpose'], target = 0, slot = 0) {
  const grant = { token: randomText(), key: randomText() }
  store.insert('upload_grants', {
    ...grant,
    user_id: userId,
    purpose,
    target,
    slot,
    valid_until: Date.now() + GRANT_LIFE,
  })
  return grant
}

function inspectVoice({ type }: UploadedFile) {
  return type.startsWith('audio/') ? { type, size: '' } : refuse('这个文件不是录音')
}

async function inspectPicture(bytes: Buffer) {
  try {
    const { mediaType, autoOrient } = await sharp(bytes).metadata()
    if (!mediaType || !TYPES.includes(mediaType)) throw new Error(`Not shown by browsers: ${mediaType}`)
    // A head alone doesn't make a picture: what can't be decoded would never be seen.
    await sharp(bytes).resize(16).toBuffer()
    return { type: mediaType, size: `${autoOrient.width}x${autoOrient.height}` }
  } catch {
    return refuse('这个文件不是图片，或者已经损坏')
  }
}

/** Stores a picture that older screens send inside a field, as the text of a data address. Gives its file. */
export async function storePictureField(call: Call, name: string): Promise<{ file: string; size: string }> {
  const data = /^data:image\/[\w.+-]+;base64,(.+)$/s.exec(call.text(name, LONGEST_PICTURE))?.[1]
  const bytes = Buffer.from(data ?? refuse('这个文件不是图片，或者已经损坏'), 'base64')
  const { type, size } = await inspectPicture(bytes)
  return { file: await call.service.pictures.add(call.user().id, type, bytes), size }
}

/** Of two uploads at once with one grant only the first counts. */
const underway = new Set<string>()

async function receive(call: Call) {
  const { store, service } = call
  const grant = store.get<Grant>(
    'select * from upload_grants where token = ? and key = ? and used = 0 and valid_until > ?',
    call.text('token'),
    call.text('key'),
    Date.now(),
  )
  if (!grant || underway.has(grant.token)) refuse(NO_GRANT)
  const file = call.file ?? refuse('没有收到文件')
  underway.add(grant.token)
  try {
    const { type, size } = await (grant.purpose === 'voice_message' ? inspectVoice(file) : inspectPicture(file.bytes))
    await service.pictures.add(grant.user_id, type, file.bytes, grant.key)
    store.together(() => {
      const { changes } = store.run('update upload_grants set used = 1 where token = ?', grant.token)
      // Meanwhile a newer save may have taken the grant back.
      if (!changes) refuse(NO_GRANT)
      PLACES[grant.purpose](store, grant, size)
    })
  } finally {
    underway.delete(grant.token)
  }
  return done()
}

export const uploads: Commands = {
  at_7: {
    getTokenX_7(call) {
      const purpose = call.text('dw') === 'updateUserWxPic' ? 'promotion_qr' : 'avatar'
      const { token, key } = grantUpload(call.service, call.user().id, purpose)
      return done({ token, key_name_: key })
    },
  },
  upload7: { '': receive },
}
