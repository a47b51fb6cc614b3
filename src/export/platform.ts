import { RequestFailed } from '@/platform/http'
import { type Part, upload } from '@/platform/transfer'
import { TIMEOUT } from '@/server/settings'
import { apiAddress, itemNameOf, uploadAddress } from './addresses'

/** The user has to allow exports once more. */
export class TokenInvalid extends Error {
  override name = 'TokenInvalid'
}

const TOKEN_INVALID = ['10013', '10014', '10015', '10016', '10017']

interface Reply {
  status: { status_code: number | string }
  /** The address of an uploaded picture. */
  result?: string
}

/** Gives the platform's answer, or nothing after its "no". Throws `RequestFailed` when it has not answered. */
async function post(address: string, parts: Part[], timeout: number, signal: AbortSignal): Promise<Reply | undefined> {
  const { status, text } = await upload(address, parts, { timeout, signal })
  const reply = replyIn(text)
  if (!reply) throw new RequestFailed(`status ${status}`)
  const code = String(reply.status.status_code)
  if (TOKEN_INVALID.includes(code)) throw new TokenInvalid(code)
  return code === '0' ? reply : undefined
}

function replyIn(text: string): Reply | undefined {
  try {
    const reply = JSON.parse(text)
    return reply.status.status_code === undefined ? undefined : reply
  } catch {
    return undefined
  }
}

/** Gives the picture's address at the platform, or nothing when the platform doesn't take it. */
export async function uploadPicture(token: string, picture: File, signal: AbortSignal): Promise<string | undefined> {
  const address = uploadAddress(encodeURIComponent(token))
  const parts: Part[] = [
    ['access_token', token],
    ['media', picture],
  ]
  const reply = await post(address, parts, 180_000, signal)
  return reply?.result?.split('?')[0]
}

export interface NewItem {
  imgs: string[]
  stock: string
  price: string
  /** Becomes the item's name. */
  description: string
}

/** Creates an item in the user's shop. Gives false when the platform doesn't take it. */
export async function addItem(
  token: string,
  { imgs, stock, price, description }: NewItem,
  signal: AbortSignal,
): Promise<boolean> {
  const method = { method: 'vdian.item.add', access_token: token, version: '1.0', format: 'json' }
  const item_name = itemNameOf(description)
  const item = { imgs, stock, price, item_name, skus: [], merchant_code: '' }
  const address = `${apiAddress()}?public=${inAddress(method)}&param=${inAddress(item)}`
  return Boolean(await post(address, [], TIMEOUT, signal))
}

const inAddress = (value: object) => encodeURIComponent(JSON.stringify(value))
