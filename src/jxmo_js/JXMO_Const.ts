import { SERVER } from '@/server/settings'

/** The host of a second server beside the main one. */
export const C__URL_API = () => import.meta.env.VITE_API_HOST || new URL(SERVER).host
export const C__URL_API_INTERFACE_GET_USER_SP = () => `http://${C__URL_API()}/ruv/x_at_get.php`

export const C__STATUS_SUCCESS = () => 'SUCCESS'
export const C__STATUS_ERROR = () => 'ERROR'
export const C__MSG_QINGQIU_SHIBAI = () => '请求失败了'
export const C__MSG_ERROR___LIANJIE_SHEBAI_YIHUIER_CHONGSHI = () => '连接失败了,一会儿再试吧'
