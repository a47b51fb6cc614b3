import { openScreen } from '@/frame/a_js'
import type { Id } from './records'

/** Shows a merchant's shop. */
export const openShop = (userId: Id) =>
  openScreen({
    id: 'tab-kanxinkuan__showsj',
    page: 'tab-kanxinkuan',
    animation: 'pop-in',
    duration: 200,
    tellExisting: true,
    command: { dt: 'showSj__single', userId: String(userId) },
  })
