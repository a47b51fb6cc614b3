import sharp from 'sharp'
import { withoutMetadata } from '../src/platform/metadata'
import { type Call, type Commands, done, refuse, type UploadedFile } from './commands'
import type { Store } from './database'
import { randomText } from './random'
import type { Service } from './service'

interface Grant {
  token: string
  key: string
  user_id: number
  purpose: keyof typeof PLACES
  /** The item and the place in it that the picture is for. */
  target: number
  slot: number
}

/** Puts a stored file where its grant says. */
const PLACES = {
  avatar: (store: Store, { key, user_id }: Grant) => store.update('users', user_id, { avatar: key }),
  promotion_qr: (store: Store, { key, user_id }: Grant) => store.update('users', user_id, { promotion_qr: key }),
  item: (store: Store, { key, target, slot }: Grant, size: string) =>
    store.insert('item_pictures', { item_id: target, slot, file: key, size }, 'or replace'),
  // A message has known its file's address from the beginning.
  picture_message: () => {},
  voice_message: () => {},
}

const NO_GRANT = '上传许可无效或已过期'
const GRANT_LIFE = 60 * 60_000
const LONGEST_PICTURE = 20_000_000
/** Each takes four bytes of memory when the picture is opened. The client sends far fewer. */
const MOST_PIXELS = 64_000_000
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

function takeVoice({ type, bytes }: UploadedFile) {
  // One type alone: of several, browsers take the last. Its codecs have been left out on the way.
  return /^audio\/[\w.-]+$/.test(type) ? { bytes, type, size: '' } : refuse('这个文件不是录音')
}

const BROKEN = '这个文件不是图片，或者已经损坏'

/** Gives a picture as it is stored: as it came, without what it tells besides, such as where it was taken. */
async function takePicture(sent: Buffer) {
  const {
    mediaType = '',
    autoOrient,
    exif,
    xmp,
  } = await sharp(sent)
    .metadata()
    .catch(() => refuse(BROKEN))
  if (!TYPES.includes(mediaType)) refuse(BROKEN)
  const { width, height } = autoOrient
  if (width * height > MOST_PIXELS) refuse('图片太大了，请选择小一点的图片')
  try {
    // A head alone doesn't make a picture: what can't be decoded would never be seen.
    await sharp(sent).resize(16).toBuffer()
    const bare = await withoutMetadata(new Blob([new Uint8Array(sent)]))
    // In a few formats that can't be cut out: the picture is drawn anew.
    const other = () => (exif || xmp ? sharp(sent).autoOrient().toBuffer() : sent)
    const bytes = bare ? Buffer.from(await bare.arrayBuffer()) : await other()
    return { bytes, type: mediaType, size: `${width}x${height}` }
  } catch {
    return refuse(BROKEN)
  }
}

/** Stores a picture that older screens send inside a field, as the text of a data address. Gives its file. */
export async function storePictureField(call: Call, name: string): Promise<{ file: string; size: string }> {
  const data = /^data:image\/[\w.+-]+;base64,(.+)$/s.exec(call.text(name, LONGEST_PICTURE))?.[1]
  const { bytes, type, size } = await takePicture(Buffer.from(data ?? refuse(BROKEN), 'base64'))
  // Its key is noted first, as that of any upload: what a killed server has half written is found by that.
  const { key } = grantUpload(call.service, call.user().id, 'avatar')
  return { file: await call.service.pictures.add(call.user().id, type, bytes, key), size }
}

/** At the start: what a killed server has half written goes, and grants that are over. The others can still be used. */
export async function tidyUploads({ store, pictures }: Service) {
  const unfinished = 'select key from upload_grants where used = 0 and key not in (select key from files)'
  for (const { key } of store.all<{ key: string }>(unfinished)) await pictures.drop(key)
  store.note(() => store.run('delete from upload_grants where valid_until < ?', Date.now()))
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
    const isVoice = grant.purpose === 'voice_message'
    const { bytes, type, size } = await (isVoice ? takeVoice(file) : takePicture(file.bytes))
    await service.pictures.add(grant.user_id, type, bytes, grant.key)
    store.together(() => {
      const { changes } = store.run('update upload_grants set used = 1 where token = ?', grant.token)
      // Meanwhile a newer save may have taken the grant back.
      if (!changes) refuse(NO_GRANT)
      PLACES[grant.purpose](store, grant, size)
    })
  } finally {
    underway.delete(grant.token)
  }
  // Nobody reads it: the status says all.
  return 'ok'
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
