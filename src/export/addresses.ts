import { SERVER } from '@/server/settings'

/** The outside shop platform that products are exported to; the local server has a stand-in for it. */
const platform = () => import.meta.env.VITE_WEIDIAN_BASE || `${SERVER}/ruv/weidian`

/** The host of the service's page that the platform sends the user back to, with its answer. */
export const redirectHost = () => import.meta.env.VITE_WEIDIAN_REDIRECT_HOST || new URL(SERVER).host

export function permissionPage() {
  const back = `http://${redirectHost()}/ruv/at_weidian.php`
  return `${platform()}/oauth2/authorize?appkey=${import.meta.env.VITE_WEIDIAN_APP_KEY ?? ''}&redirect_uri=${back}&response_type=code&state=auth`
}

export const uploadAddress = (access_token: string) => `${platform()}/media/upload?access_token=${access_token}`

export const apiAddress = () => `${platform()}/api`

/** An item's name as the platform takes it: on one line, with the characters that would break its JSON in full width. */
export const itemNameOf = (text: string) =>
  text
    .replace(/ +/g, '\u3000')
    .replace(/[\r\n]/g, '')
    .replace(/[%'"\\?!.$*|/+]/g, (character) => String.fromCharCode(character.charCodeAt(0) + 0xfee0))
