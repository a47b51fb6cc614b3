import { RequestFailed } from '@/platform/http'
import { type Part, upload } from '@/platform/transfer'
import { get_Gurl } from './a_js/settings'

/** What the server has granted a file to be stored with. */
export interface UploadGrant {
  token: string
  key_name_: string
}

/** Sends a granted file to the storage; the fields keep their order. Fails unless the storage has taken it. */
export async function relayUpload(fields: Part[], options?: { signal?: AbortSignal; timeout?: number }) {
  const { status } = await upload(`${get_Gurl()}/ruv/upload7.php`, fields, options)
  if (status !== 200) throw new RequestFailed(`status ${status}`)
}
