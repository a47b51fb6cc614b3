import sharp from 'sharp'
import { type Call, type Commands, done, refuse, type UploadedFile } from './commands'
import { randomText, type Service } from './service'

/** The user's own picture that an uploaded file becomes. */
type Purpose = 'avatar' | 'promotion_qr'

const GRANT_LIFE = 60 * 60_000
const FORMATS = ['jpeg', 'png', 'webp', 'gif', 'avif', 'heif']

/** Lets one file be uploaded, once. */
export function grantUpload({ store }: Service, userId: number, purpose: Purpose) {
  const grant = { token: randomText(), key: randomText() }
  store.insert('upload_grants', { ...grant, user_id: userId, purpose, valid_until: Date.now() + GRANT_LIFE })
  return grant
}

async function pictureType(file: UploadedFile) {
  const format = await sharp(file.bytes).metadata().then(({ format }) => format, () => undefined)
  return format && FORMATS.includes(format) ? `image/${format}` : refuse('这个文件不是图片')
}

async function receive(call: Call) {
  const { store, service } = call
  const grant = store.get<{ token: string; user_id: number; purpose: Purpose }>(
    'select * from upload_grants where token = ? and key = ? and used = 0 and valid_until > ?',
    call.text('token'), call.text('key'), Date.now(),
  ) ?? refuse('上传许可无效或已过期')
  const file = call.file ?? refuse('没有收到文件')
  const type = await pictureType(file)
  const { changes } = store.run('update upload_grants set used = 1 where token = ? and used = 0', grant.token)
  if (!changes) refuse('上传许可无效或已过期')

  const key = await service.pictures.add(grant.user_id, type, file.bytes, call.text('key'))
  store.run(`update users set ${grant.purpose === 'avatar' ? 'avatar' : 'promotion_qr'} = ? where id = ?`, key, grant.user_id)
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
