import type { Call } from './commands'

/** A stored file as it is. Whoever shows a picture asks for as much of it as they show. */
export const fileAddress = (call: Call, key: string) => `${call.origin}/ruv/file/${key}`

export const thumbnail = (call: Call, key: string) =>
  `${fileAddress(call, key)}?imageView2/1/w/240/h/240/interlace/0/q/100`

export const large = (call: Call, key: string) => `${fileAddress(call, key)}?imageView2/3/w/720/h/720/q/100`

/** Also sharp over the whole phone. */
export const wholeScreen = (call: Call, key: string) => `${fileAddress(call, key)}?imageView2/3/w/1080/h/1080/q/100`

/** A page that users pass on: others may not reach the server by the address that this user has. */
export const linkTo = (call: Call, page: string) => `${call.service.settings.publicUrl ?? call.origin}/ruv/${page}`

/** Of a user without a picture, the one that stands for none. */
export const avatarOf = (call: Call, file: string) =>
  file ? thumbnail(call, file) : `${call.origin}/ruv/img/default_tx.png`
