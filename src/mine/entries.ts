/*
 * Holds the rows of the mine tab as plain data, with what a tap on each does. Visible rows are
 * nested by section, while the ones kept back form a flat list of the same type. A tap mostly ends
 * in `openPage`, which creates a screen or sends the command to the open one with the same id. The
 * user's record is handed to `open`, but only the shop and the QR code rows read it.
 */
import {
  BookUser,
  Building2,
  CircleQuestionMark,
  ClipboardList,
  ClipboardPen,
  GraduationCap,
  Headset,
  MapPin,
  MessageCircle,
  QrCode,
  Ruler,
  Settings,
  Share2,
  SlidersHorizontal,
  Star,
  Store,
  UserRoundCheck,
  UsersRound,
} from '@lucide/vue'
import type { Component } from 'vue'
import { openHelp } from '@/account/helpPages'
import { openPage } from '@/openPage'
import { openShop } from '@/people/openers'
import { copyText } from '@/platform/clipboard'
import { showAlert1, toast } from '@/platform/dialogs'
import { store } from '@/platform/store'
import type { MyDetailRecord, Scope } from '@/server/records'
import { SUPPORT_WEIXIN } from '@/server/settings'
import { badges } from '@/ui/badges'

/** A row of the mine tab. */
export interface Entry {
  id: string
  text: string
  icon: Component
  /**
   * `me` is partial: until the server's record has been loaded, a field read from it may be
   * undefined.
   */
  open: (me: Partial<MyDetailRecord>) => void
  /** What puts a dot beside its text. */
  badge?: keyof typeof badges
  value?: string
}

/**
 * Read at each tap and not once at load, since another user may sign in while the module lives on.
 */
const ownId = () => String(store.get('userId'))

/**
 * The id of its own keeps `openPage` from finding a screen that is open under the page's usual id,
 * so that one is left as it is. Both rows share this id: tapping the second while the first one's
 * screen is still open sends the command there.
 */
const showItems = (what: 'showWodeShouCang' | 'showWodeZhuanFa', titleTabClick?: Scope) =>
  openPage('tab-kanxinkuan', what, { titleTabClick }, { id: 'tab-kanxinkuanE' })

/** Beside the orders tab, which goes on showing what it showed. */
export const openOrders = (which: 'showReceive' | 'showSubmit') =>
  openPage('order_of_mine', which, { order_type: '0', userId: ownId() }, { id: 'order_of_mineX' })

async function copySupport() {
  const account = `技术支持微信号：${SUPPORT_WEIXIN}`
  // Only the bare account is copied, without the label, so that it can be pasted into a search. If
  // copying fails, the alert shows the account to be read off.
  if (await copyText(SUPPORT_WEIXIN)) toast(`${account} 已复制到剪贴板，打开微信添加为好友即可联系到我们！`, 4000)
  else showAlert1(account)
}

/**
 * The order here is the order of the data, section by section. Calls are wrapped in arrow
 * functions so that nothing opens while the module loads; `copySupport` takes no arguments and can
 * stand as it is.
 */
export const groups: Entry[][] = [
  [
    { id: 'openWoDe_shoucang', text: '我收藏的图文', icon: Star, open: () => showItems('showWodeShouCang') },
    { id: 'openWoDe_zhuanfa', text: '我转发的图文', icon: Share2, open: () => showItems('showWodeZhuanFa', 'zhuanfa') },
    {
      id: 'openWoDe_xiaoxi',
      text: '我的对话消息',
      icon: MessageCircle,
      badge: 'div_tip_hasNewMsg',
      open: () => openPage('tab-xiaoxi_', 'refreshNowInit', {}),
    },
  ],
  [
    {
      id: 'wodeGuiGe',
      text: '商品规格设置',
      icon: Ruler,
      open: () => openPage('tab-wode-guige', 'sp_user_guige_show', {}),
    },
    {
      id: 'wodeFenXiaoSheZhi',
      text: '我的分销设置',
      icon: SlidersHorizontal,
      open: () => openPage('wode_fenxiao_shezhi', 'refreshNow', {}),
    },
    {
      id: 'wodeShouhuoren',
      text: '我的地址管理',
      icon: MapPin,
      open: () => openPage('shouhuoren_dizhi', 'refreshNowX', { dw: '', clickShrNotBack: 'yes' }),
    },
  ],
  [
    {
      id: 'openBangzhuFankui',
      text: '帮助与反馈',
      icon: CircleQuestionMark,
      open: () => openHelp('help_jx_bangzhu'),
    },
    { id: 'openSetting', text: '系统设置', icon: Settings, open: () => openPage('setting', '', {}) },
    {
      id: 'copy_help_weixin',
      text: '技术支持',
      icon: Headset,
      value: `微信号 ${SUPPORT_WEIXIN}`,
      open: copySupport,
    },
  ],
]

/** Ready to be shown again. The tabs, or a screen one step further, lead there today. */
export const hiddenEntries: Entry[] = [
  {
    id: 'openWoDe_MorVel_shop',
    text: '我的店铺',
    icon: Store,
    // The time makes the address a different one at each tap. It is joined with `&`, so the
    // address must already have a query: `…?a=1` becomes `…?a=1&t=1700000000000`.
    open: ({ shareMyDpUrl, msg_title, msg_content, share_pic }) =>
      openShop(ownId(), {
        ismine: 'yes',
        shareMyDpUrl: `${shareMyDpUrl}&t=${Date.now()}`,
        msg_title,
        msg_content,
        share_pic,
        share_what: 'share_yaoqing',
      }),
  },
  {
    id: 'openWoDe_ding_dan_receive',
    text: '我收到的订单',
    icon: ClipboardList,
    badge: 'has_you_dd_mark1',
    // This row and the next share the one screen that `openOrders` names; if it is open, it gets
    // the other command instead of a second screen being made.
    open: () => openOrders('showReceive'),
  },
  {
    id: 'openWoDe_ding_dan_submit',
    text: '我提交的订单',
    icon: ClipboardPen,
    open: () => openOrders('showSubmit'),
  },
  {
    id: 'openWoGuanZhuDeShangJia',
    text: '我关注的商家',
    icon: BookUser,
    open: () => openPage('wode_guanzhu_deShangJia', 'refreshNow', {}),
  },
  {
    id: 'openWoDeFenXiaoTeam',
    text: '我的分销团队',
    icon: UsersRound,
    open: () => openPage('wode_fenxiao_tuandui', 'refreshNow', {}),
  },
  {
    id: 'openWoDeDaiYanZheng',
    text: '新的分销申请',
    icon: UserRoundCheck,
    open: () => openPage('wode_daiyanzheng', 'refreshNow', {}),
  },
  {
    id: 'openMyWeixinBarcode',
    text: '我的微信二维码',
    icon: QrCode,
    open: ({ user_weixin_qrpic }) => openPage('user_barcode_weixin', 'getMyWeixinBarcode', { user_weixin_qrpic }),
  },
  { id: 'xinShouHelp', text: '新手帮助', icon: GraduationCap, open: () => openHelp('help_jx_xinshou') },
  { id: 'qiyeDingzhiHelp', text: '企业版定制', icon: Building2, open: () => openHelp('help_jx_qiye') },
]
