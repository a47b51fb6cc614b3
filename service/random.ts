import { randomBytes } from 'node:crypto'

/** Cannot be guessed; letters and digits only, so that it passes everywhere unescaped. */
export const randomText = (bytes = 16) => randomBytes(bytes).toString('hex')
