/*
 * Opens the shop, item and login screens and returns to the tabs. Fixed ids mean that an existing
 * screen is shown again instead of created twice.
 */
import { screens } from '@/platform/screens'
import { clearUserInfo, gotoLogin, openScreen } from '../a_js'

export const fn_open__user_shop_page = ({ ssid, shop_userid }: { ssid: string; shop_userid: string | number }) =>
  openScreen({
    id: 'tab-2-myshop',
    page: 'tab-2-myshop',
    animation: 'pop-in',
    duration: 300,
    command: { dt: 'refresh', ssid, shop_userid: String(shop_userid) },
    tellExisting: true,
  })

/**
 * An open detail page gets the command too; otherwise it would keep showing the item before.
 */
export const fn_open__shangpin_detail_page = ({ dw, spId }: { dw: string; spId: string | number }) =>
  openScreen({
    id: 'shop_sp_detail',
    page: 'shop_sp_detail',
    animation: 'pop-in',
    duration: 200,
    command: { dt: 'refreshNowX', dw, spId: String(spId) },
    tellExisting: true,
  })

export function fn_goto_login() {
  clearUserInfo()
  gotoLogin()
}

/** Back to the tabs, whatever lies over them. */
export const fn_goto_tab0 = () => screens.launch?.show('none')
