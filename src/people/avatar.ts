import { pictureAddress } from '@/pictures/remote'
import { SERVER } from '@/server/settings'

/** In characters. What is shorter names no picture, whatever the server or an older screen means by it. */
const SHORTEST = 30

/** A user's picture, by its whole address or by its name on the server; without one the picture that stands for none. */
export const avatarOf = (user_tx?: string | null) =>
  user_tx && user_tx.length >= SHORTEST ? pictureAddress(user_tx) : `${SERVER}/ruv/img/default_tx.png`
