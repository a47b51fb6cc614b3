import type { Animation, Mask, ScreenStyle } from '@/platform/screens'
import type { CanAddReply, GuiGeSet, Id, Scope, ShrRecord, SpDetailReply } from '@/server/records'

/** How a page's screen opens, unless its opener wants it otherwise. */
export interface ScreenOptions {
  /** Other screens know the screen by it; the page's own name where none is given. */
  id?: string
  animation?: Animation
  /** In milliseconds. */
  duration?: number
  style?: ScreenStyle
  /** Over the launch screen, what lies between the two. */
  mask?: Mask
}

interface Page<Commands, Answer> extends ScreenOptions {
  /** For the compiler alone. */
  types?: { commands: Commands; answer: Answer }
}

/**
 * `Commands`: what the page can be opened with and told, and the fields of each. `Answer`: what a picker gives back to
 * whoever has opened it with `askPage`.
 */
const page = <Commands extends object = { '': object }, Answer = never>(
  options: ScreenOptions = {},
): Page<Commands, Answer> => options

/** Whatever screen is in front, the launch screen's dialogs lie over it and dim it. */
const DIALOG: ScreenOptions = { mask: 'none', style: { background: 'var(--dim)' } }

/** Nothing beside the command itself. */
type None = object

/** Marks a command that no live screen sends: it is there for the older ones, and for scripts. */
type Older<Fields = None> = Fields

interface Publishing {
  /** "sp" product, "wa" dynamic post, "tw" article. */
  dw: string
  /** The quota's keys for a new item. */
  paramsAddNew?: CanAddReply
}

/** An item with all that an editor needs. */
interface Existing {
  spId: Id
  spDataJson: SpDetailReply
}

interface Editing extends Publishing, Existing {
  spId: string
  /** The order of the list that the item stands in. */
  dwx: string
  /** "yes": the item is another merchant's, to be copied into the own shop. */
  addToMy: 'yes' | 'no'
}

/** Photos as `editor/passedPhotos.ts` writes them: their addresses on this phone, and their sizes. */
interface PassedPhotos {
  photoStr: string
  photoSizeStr?: string
}

/** What a list of items can be opened as. */
export type ListMode = 'refreshNowInit' | 'showSj' | 'showWodeShouCang' | 'showWodeZhuanFa'

/** What every list of items can be told. */
interface ListCommands {
  /** An item was edited: wherever it is shown, its card is drawn anew. */
  refreshSpLine: Older<{ spId: Id }>
  search: Older<{ str: string }>
  /** Forgets the search, and loads nothing. */
  refreshNow2: None
  /** Shows that user's items. */
  refreshNow2ANDclearOld: Older<{ userId: Id }>
  /** Follows whom the QR card belongs to. */
  scanedBarcode: Older<{ barcode: string }>
  /** Posts an item of the list: "9qq_zone" to QZone. */
  doShareNow: Older<{ sp_id: Id; shareToWhat?: string }>
  /** The user has allowed the export of an item: it goes on. */
  spToWeidian: { sp_id: string; s: string; res: string }
  /** Begins anew, for whoever is signed in now. */
  refreshNowInit: None
  /** Shows another scope: "guanzhu", "wode", … */
  refreshNowX: Older<{ dw?: string; dw1: Scope }>
  /** An item was published: it stands at the list's beginning. */
  refreshNowX_fromFaBu: Older<{ dw?: string; dw1: Scope; doc_type_after_add?: string }>
  /** Shows a merchant's shop without its items, which `refreshNowX` brings. */
  showSj: Older<Shop>
  /** Shows it with its items. */
  showSj__single: Shop
}

interface Shop {
  userId: Id
  /** "yes": it is the own shop. */
  ismine?: string
  shareMyDpUrl?: string
  msg_title?: string
  msg_content?: string
  share_pic?: string
  share_what?: string
}

/** What the share panel shares: an invitation or a shop ("share_yaoqing"), a recommended item ("share_tuijian"), an item. */
export interface Sharing {
  share_what?: string
  yqs_url?: string
  /** Encoded as part of an address. */
  msg_title?: string
  msg_content?: string
  /** "logo", an address or a path. */
  share_pic?: string
  share_url_of_sp?: string
  sp_desc?: string
  sp_price?: string
  sp_id?: Id
  s?: string
  ss?: string
  doc_type?: string
}

/** An item that a message, an order or a forward is about. */
interface Message {
  imgIn: string
  spId: string
  spSenderUserId: string
  spDesc: string
  spPrice: string
}

/** What the server calls the texts of a profile that are changed one at a time. */
export type ProfileField =
  | 'userNickName'
  | 'userQianming'
  | 'dp_address'
  | 'kefu_weixinDiv'
  | 'kefu_qqDiv'
  | 'kefu_dianhuaDiv'
  | 'kefu_shengshiDiv'
  | 'userSex'
  | 'userShengri'

/** What the older launch screens can be told. */
export interface OldLaunchCommands {
  '': None
  openSharemenu: { sp_id: Id; s: string }
  openDialog_sendMsg: Message
  openTiaojiao_Order: Orderable
  /** Opens the menu at the side, the one below the title, and the search for orders. */
  showSide: None
  showLeftMenu0122: None
  popMenuSearch_dingdan: None
  hidePaiX: None
  hide_div_tip_hasNewMsg: None
  /** The poll for new messages, around a chat. */
  autoReloadStart: None
  autoReloadStop: { newMsgFromI?: Id }
  /** Shows the feed, or the second tab. */
  refreshKanxinkuan1234: None
  refreshWenan1234: None
  /** Marks the feed's item, and leaves the tab as it is. */
  refreshKanxinkuan: None
  /** Takes the search away, and brings it back. */
  showGear: None
  hideGear: None
}

/** An item that can be ordered. */
export interface Orderable {
  sp_id: string
  s: string
  /** The seller's. */
  userid: string
  /** The specification rows, as JSON text. */
  sp_gui_ges_in: string
  sp_desc: string
  sp_price: string
}

type Numbered = Record<string, string>

/** An item's pictures, as `spImg_1` to `spImg_9`. */
export interface PassedPictures {
  /** The one that it begins with, from 1. */
  spPicN: Id
  dwx: string
  all_small_pic_json: Numbered
  all_big_pic_json: Numbered
}

/** Something that was ticked in a list. */
export interface Option {
  id: string
  name: string
}

/**
 * Every page of the client: what it is, how it opens, and the commands that it takes. A page's file bears its name:
 * `tab-dianpu` is `shop/tab-dianpu.vue`.
 */
export const pages = {
  // ---- launch/
  /** The launch screen: title, tabs, and what lies over them. */
  index1: page<{
    openDialog_sendMsg: Message
    remove_dingdan_mark: Older
    /** Closes whatever lies over the tabs; so does each of the last three. */
    hide_fabu_xx: Older
    /** Opens an editor for a new item. */
    open_fa_bu_xx: Publishing
    check_dingdan: Older
    check_daishenhe: Older
    /** Shows the feed. */
    refreshTitle_0328: { t?: Scope }
    /** Shows a tab. After a logout all of them are empty. */
    showTab: { page: string }
    /** The poll for new messages, around a chat. */
    autoReloadStart: None
    autoReloadStop: { newMsgFromI?: Id }
    /** Somebody has signed in. */
    refreshNowInit___byTrigger: Older<{
      userId?: string
      ifShowFabuBtn_from_me?: string
      ifShowFabuBtn_from_login?: string
    }>
    /** There is a network again: the start goes on. */
    hideWaitingDiv___fromLogin: Older
    hidePaiX: Older
    hide_dialog_send_msg: Older
    hide_update_ver: None
  }>(),
  /** The sheet that asks what to publish. */
  cebianPaiNav: page({ id: 'paiNavPai', style: { bottom: 0, height: 'calc(155px + var(--home-bar))' } }),
  /** Shows new users where to publish. */
  cebianPaiNav__dcfb: page({
    style: { bottom: 'calc(50px + var(--home-bar))', height: 145, pointerEvents: 'none' },
    mask: 'none',
  }),
  /** Offers a newer version. */
  download_apk: page<{
    '': {
      download_url: string
      /** As the server has written them. */
      update_tips?: string
    }
  }>(DIALOG),

  // ---- account/
  login: page<{ loadAuthThird: { dw?: 'dontBack' } }>({ animation: 'slide-in-right', duration: 250 }),
  reg: page<{ reg: None }>({ duration: 200 }),
  /** Sets a new password by SMS code. */
  forget_password: page<{ show: None }>({ duration: 200 }),
  me_update_pwd: page<{ me_update_pwd: None }>(),

  // ---- feed/
  /** A list of items: the feed's tab, a merchant's shop, my favourites, my forwards. */
  'tab-kanxinkuan': page<
    ListCommands & {
      showWodeShouCang: { titleTabClick?: Scope }
      showWodeZhuanFa: { titleTabClick?: Scope }
      /** Its tab was tapped again: loads what hasn't come so far. */
      lookAgain: None
      /** The next load is for whoever has signed in. */
      refresh__after__login__x: Older
      dontRefresh: Older
    }
  >(),

  // ---- shop/
  /** The own shop's tab. */
  'tab-dianpu': page<
    ListCommands & {
      /** Shows the own items. */
      shouye_div_click: Older
      /** The own categories have changed. */
      refreshFenlei: Older
      /** Opens the menu of what to publish, or closes it. */
      fabu_wenan_btn__inparam: Older
      close_fabu_wenan_btn__inparam: None
    }
  >(),

  // ---- pictures/
  /** An item's pictures, full screen. */
  spDetailViewBigImg_preview: page<{
    refreshNowX: PassedPictures & { spId: string; all_big_pic_json_smaller600: Numbered }
  }>({ animation: 'zoom-fade-out', duration: 100, style: { background: 'transparent' } }),

  // ---- forwarding/
  /** Forwards one item: its text and up to nine pictures. */
  'tab-kanxinkuan_share': page<{
    refreshNowX: {
      sp_id: string
      sp_user_id: string
      sp_desc: string
      sp_price: string
      /** Joined by "||". */
      sp_pic_720_arr: string
      sp_pic_240_all_arr: string
    }
  }>(),
  /** The panel that asks where to share to. */
  webview_float: page<{ showFloatInit: { params_: Sharing } }>({
    animation: 'fade-in',
    style: { background: 'transparent' },
  }),
  /** The own QR card. */
  user_barcode: page<{ '': { dw: 'loadBarcodePic' } }>(),
  /** The promotion picture that goes along with forwards. */
  user_barcode_weixin: page<{ getMyWeixinBarcode: { user_weixin_qrpic?: string } }>(),
  /** An invitation to follow, as the invited will see it. */
  yaoqing: page<{ '': Sharing & { yqs: string } }>({ duration: 200 }),
  /** Offers to go on in the messaging app. */
  wc_open_weixin: page<{ '': { open_app: 'weixin'; open_tips: string } }>(),
  zhuan_fa_tip: page<{ '': Older }>(),
  /** A web page of the server's. */
  webview_yulan_embed: page<{ yulan: { open_url: string; open_title: string } }>({ animation: 'none', duration: 0 }),

  // ---- attributes/
  /** Own categories to tick for an item, and to manage. */
  sp_leibie_user: page<{ sp_user_fenlei_show: { chosen: string[] } }, Option[]>({
    id: 'sp_leibie_userDD',
    duration: 200,
  }),
  /** The service's tags of one family to tick for an item. */
  sp_wa_tag: page<
    {
      list_sp__tag: {
        dw: 'wa_wanan' | 'sp_xiaoshou' | 'sp_fengge'
        /** 0 for a new item. */
        spId: Id
        /** Without it, those count that the server has marked. */
        chosen?: string[]
      }
    },
    Option[]
  >({ id: 'SP_WA_TAG', duration: 200 }),
  /** A shop's services, or a product's tags, to tick. */
  duoXuan: page<{ dp_fuwu_show: { chosen: string[] }; sp_tags_show: Older<{ chosen: string[] }> }, Option[]>(),
  /** The own specifications and their values. */
  'tab-wode-guige': page<{ sp_user_guige_show: None }>(),
  /** Every combination of the values that are chosen. */
  webview_float_select_guige_piliang: page<{ showFloatInit: { tipTitle: string } }, GuiGeSet[]>({
    animation: 'fade-in',
    style: { background: 'transparent' },
  }),

  // ---- editor/
  /** Publishes and edits products and dynamic posts. */
  fabu_shangpin: page<{
    newSp: Publishing
    showEditSp: Editing
    /** Adds what was chosen on another screen. */
    updateSelectedPhotoes: Older<PassedPhotos>
  }>({ id: 'fabu_shangpin_' }),

  // ---- export/
  /** Lets the user allow exports on the outside shop platform, and tells the screen `from_page` to go on. */
  toWeidian: page<{ '': { sp_id: string; s: string; from_page: string } }>(),
  /** Exports a product to the user's shop there. */
  fabu_shangpin_toweidian: page<{ showEditSp: Existing & { weidian_token?: string } }>({
    duration: 250,
  }),

  // ---- articles/
  /** Publishes and edits articles. */
  fabu_tuiwen: page<{ newSp: Publishing; showEditSp: Editing }>({ id: 'fabu_tuiwen_' }),
  /** An article to read and to forward. */
  tuiwen_preview: page<{
    showDetail: { sp_id: Id; spDataJson: SpDetailReply; dw: 'tw'; doc_type: string; fromWebviewId: string }
  }>({ id: 'tuiwen_preview_', animation: 'slide-in-right' }),

  // ---- contacts/
  'tab-tongxunlu03': page<{ refreshNowInit: None; refreshNowJr: None }>(),
  /** Finds merchants to follow. */
  search_shangjia: page<{ refreshNow: None }>({ id: 'search_shangjiaX' }),
  /** Reads the QR card of somebody to follow. */
  barcode_scan: page(),
  /** Whether forwarded pictures bear a number, and new followers need approval. */
  wode_fenxiao_shezhi: page<{ refreshNow: None }>(),
  /** Whom I follow, who follows me, and who waits for my approval. */
  wode_guanzhu_deShangJia: page<{ refreshNow: None }>(),
  wode_fenxiao_tuandui: page<{ refreshNow: None }>(),
  wode_daiyanzheng: page<{ refreshNow: None }>(),

  // ---- mine/
  'tab-wode': page<{
    refreshNowInit: None
    refreshNow: None
    refresh____afterpay: Older
    refresh__fail__afterpay: Older
    refreshMorvelName: Older<{ morvel_name: string }>
    refresh_userNickName: Older<{ userNickName: string }>
    refresh_user_tx: Older<{ user_tx: string }>
    refresh_user_weixin_qrpic: Older<{ user_weixin_qrpic: string }>
  }>(),
  /** The own profile. */
  me: page<{
    getMyDetail: { dw?: string }
    /** The last step of a registration. */
    refreshNowFromReg: None
    /** A text of it has been changed: the phone has the new one. */
    refreshNow: Older
    refreshMorvelName: Older<{ morvel_name: string }>
    refresh_user_weixin_qrpic: Older<{ user_weixin_qrpic: string }>
  }>({ id: 'meX' }),
  /** Changes one text of the own profile. */
  meUpdate: page<{ update: { dw: ProfileField } }>({ duration: 200 }),
  /** Changes the handle that the user logs in and is found with. */
  user_morvel_name: page<{ setMorvel_name: { old_morvel_name: string } }>({ duration: 200 }),
  /** A merchant's introduction. */
  showDpDetail: page<{ refreshNowX: { userId: string } }>({ duration: 200 }),
  setting: page({ id: 'settings' }),
  /** The own brand: its pictures, kind and services. */
  me_dp_detail: page<{ getMyDpDetail: None }>(),
  /** What a membership brings, and its payment. */
  'tab-wode-huiyuan_shengji': page<{
    '': { user_grade: Id }
    /** A payment that an older script has made for it is over. */
    refresh__success__afterpay_btn: Older
    refresh__fail__afterpay_btn: Older
  }>(),

  // ---- orders/
  /** The orders that I have received, or submitted. */
  order_of_mine: page<{
    showReceive: { order_type: string; userId: string }
    showSubmit: { order_type: string; userId: string }
  }>(),
  /** The own addresses: to choose one for an order ("back"), or to manage them. */
  shouhuoren_dizhi: page<{ refreshNowX: { dw: ''; clickShrNotBack?: 'yes' | 'back' } }, ShrRecord>({ duration: 200 }),
  /** Adds an address, or changes one. */
  shouhuoren_dizhi_newupdate: page<{ refreshNowX: { dw: '' }; showEdit_shr: { dw: ''; params: ShrRecord } }>({
    duration: 200,
  }),
  /** Orders an item. */
  order_sp: page<{
    showButton: Orderable & {
      /** Each followed by "||". */
      sp_pic_720_arr: string
      sp_bian_hao: string
    }
  }>(),

  // ---- messaging/
  /** My conversations. */
  'tab-xiaoxi_': page<{ refreshNowInit: None; refreshNow: Older }>(),
  /** What the service itself has written to me. */
  'tab-xiaoxi_sys': page<{ refreshSysMsg: None }>({ duration: 200 }),
  /** The chat with one user. */
  'tab-xiaoxi-im': page<{
    refreshIm: {
      imUserId: string
      imUserNickname: string
      imUserTx: string
      wode_im_id: string
      last_refresh_detail_id: string
    }
  }>({ id: 'tab-xiaoxi-im___' }),
  /** Asks a merchant about an item. */
  dialog_send_msg: page<{ '': Message }>(DIALOG),

  // ---- legacy/: older screens, which no live one opens
  /** The older feed. Opened with `showSj` it is a merchant's shop, and has its tabs. */
  'tab-kanxinkuan-': page<
    ListCommands & {
      showWodeShouCang: { titleTabClick?: Scope }
      /** Shows another scope, or where merchants are found and scanned. */
      shouye_div_click: { titleTabClick: Scope | 'chazhao' | 'sao1sao' }
      /** Loads the list in that order, if it is one of its own; any other is only kept. */
      refreshKanxinkuan123: { dw: string }
      showLeftMenu: None
      /** What can be done with an item of the list: its code, and two sheets that no button opens. */
      share_barcode_to: { sp_id: Id }
      openMore_bak: { sp_id: Id }
      openMore1233333333333333: { sp_id: Id }
    }
  >(),
  /** The older shop: the own one, a merchant's, my favourites or my forwards. */
  'tab-dianpu-sj': page<
    ListCommands & {
      showWodeShouCang: { titleTabClick?: Scope }
      showWodeZhuanFa: { titleTabClick?: Scope }
      shouye_div_click: None
      showLeftMenu: None
      fabu_wenan_btn__inparam: None
    }
  >(),
  /** The market: "shangPinKu" products, "pinPaiGuan" merchants, "pinHuoTuan" group buying. */
  'tab-guang': page<{ refreshGuang: { wx: string }; refreshNow: None; refreshNow1: None; dontRefresh: None }>(),
  /** Texts for everybody to use. `refreshList` shows another kind or order, such as the newest products. */
  'tab-wenan': page<
    Pick<ListCommands, 'search' | 'refreshNow2ANDclearOld' | 'spToWeidian'> & {
      refreshNowX: { dw: string }
      refreshKanxinkuan123: { dw: string }
      refreshList: { dw: string }
    }
  >(),
  /** The code of an item. */
  share_barcode_to: page<{ '': { dw: 'shengChengSp_barcode'; sp_id: string } }>(),
  /** Older start pages: they lead on to the launch screen, or to the login. */
  index: page({ animation: 'none', style: { background: 'transparent' } }),
  index__no: page({ animation: 'none', style: { background: 'transparent' } }),
  /** Older launch screens, and what stood in for the tabs that one of them never got. */
  index1__no: page<OldLaunchCommands & { refreshKanxinkuan123: None }>(),
  index1_bak: page<
    OldLaunchCommands & {
      check_daishenhe: None
      openIOSZhuanfaTip: None
      /** Shows the feed; `t` is the title that is marked. */
      refreshTitle_0328: { t?: Scope }
    }
  >(),
  empty1: page(),
  /** What they lay over themselves: whose items the feed shows, the way to the own profile, an item to share. */
  cebianLeftMenu: page({ id: 'cebianLeftMenuX', mask: 'clear' }),
  cebianNav: page<{ refreshNow: None }>({ id: 'ceNav', style: { width: '70%', background: 'var(--card)' } }),
  cebianShareNav: page<{ showButton: { sp_id: Id; s: string } }>({ mask: 'none' }),
  /** Searches the feed. */
  popmenu_search: page<{ '': { placeholder?: string } }>({
    id: 'paiNavSearch',
    style: { top: 'calc(var(--title-bar) + var(--status-bar))', height: 64 },
    mask: 'clear',
  }),
  /** One item alone: the one that the phone's store names as `view_spId`. `dwx`: the kind or order of its list. */
  spDetailPullDownX: page<
    Pick<ListCommands, 'refreshSpLine' | 'spToWeidian'> & {
      refreshNowX: { dwx?: string }
      refreshNow1: { dwx?: string }
      clearNow: { dwx?: string }
    }
  >(),
  /** Its pictures, full screen. `view_spPicN` names the first, from 1. */
  spDetailPullDownX_img: page<{ refreshNowX: None }>(),
  /** The same to be saved. `spPicN` names the first, from 1: empty places don't count. */
  spDetailPullDownX_detail: page<
    Pick<ListCommands, 'spToWeidian'> & {
      refreshNowX: { spPicN: Id; dwx?: string }
      refreshNow1: { dwx?: string }
      clearNow: None
    }
  >(),
  /** The same item with its seller's follow button, and a way to post it. */
  spDetail: page<{ refreshNow: None; refreshSpLine: { spId: Id } }>(),
  /** Pictures of which the opener has the addresses. */
  spDetailViewBigImg: page<
    Pick<ListCommands, 'spToWeidian'> & {
      refreshNowX: PassedPictures
      clearNow: None
    }
  >(),
  /** One value of each specification. */
  webview_float_select_guige: page<{ showFloatInit: { tipTitle: string; defaultGuiGe?: GuiGeSet } }, GuiGeSet>({
    animation: 'fade-in',
    style: { background: 'transparent' },
  }),
  /** An older menu of what to publish. */
  index1_FaBuNeirong: page({ style: { background: 'transparent' }, mask: 'clear' }),
  /** Applies to be verified as a merchant or a buyer. */
  renZheng: page(),
  /** What today has brought to a merchant, and the way to their work. */
  'tab-yingyong': page<{ refreshNowInit: None; refreshNowJr: None }>(),
  /** Where the service can be reached. */
  'tab-wode-help': page(),
  /** The second step that a registration once had. */
  reg2: page<{ reg: None }>(),
  /** An older list of conversations, and a page that was never built. */
  'tab-xiaoxi': page<{ refreshNow: None }>(),
  'tab-xiaoxi.bak': page(),
  /** An older form to order an item, at the foot of the launch screen. */
  popmenu_order: page<{ showButton: Orderable }>(),
  /** Older menus of what to publish and of the account. */
  popmenux: page({ style: { background: 'transparent' } }),
  'tab-faxian_1128': page(),
  'setting.old': page(),
  /** Publishes and edits text posts. `wz`: their kind, such as "wenan". */
  fabu_wenan: page<{ newSp: { wz?: string }; showEditSp: Existing & { wz?: string } }>(),
  /** Takes a product into the own shop: every save makes a new one. */
  fabu_shangpin_wode: page<{ newSp: None; showEditSp: Existing }>(),
  /**
   * Chooses photos for an editor: the one that edits where `fromDt` is "showEditSp", else the one for new items. The
   * second command only shows the newest photos.
   */
  xuan_pic: page<{ refreshNow: { fromDt?: string }; refreshNow____________: { fromDt?: string } }>(),
  /** The same for new items alone, and a page that only shows the newest photos. */
  xuan_pic__no: page<{ refreshNow: None; refreshNow____________: None }>(),
  xuan_pic_no: page<{ refreshNow: None }>(),
  /** The suppliers ("gys"), or the distributors ("fxs") with those who want to become one. */
  'tab-tongxunlu': page<{ show_gys: None; show_gys_from_add: None; show_fxs: None; refreshNow: None }>(),
  /** The followers who wait for my approval. `xx` can show my products in their place. */
  dai_yan_zheng: page<{ refreshNow: None; xx: { whichList: 'fenSiDiv' | 'shangPinDiv' } }>(),
  /** The merchants whom I follow, and my followers. */
  wode_guanzhu: page<{ refreshNow: None; refreshNowLoadDaiYanzhengX: None }>(),
  /** A merchant or another user: their products, and what they say of their shop, or who follows them. */
  userDetail: page<{ refreshNow: { userId: Id } }>(),
  /** My favourite products, or texts ("shoucang_wa"). */
  tab_wode_shoucang_sp: page<{ refreshNow: { dw?: 'shoucang_sp' | 'shoucang_wa' } }>(),
  /** My products; with any other command my favourites. `xx`: any of four lists. */
  tab_wode_shoucang_wa: page<{
    refreshNow: None
    '*': None
    xx: { whichList: 'shangPinDiv' | 'shouCangDiv' | 'guanZhuDiv' | 'fenSiDiv' }
  }>(),
  /** Shows what a menu of two lists looks like. */
  test: page(),
  /** The same of whole screens, with nothing real on them but the way out. */
  main: page(),
  'tab-webview-subpage-guang': page(),
  'tab-webview-subpage-kanxinkuan': page(),
  'tab-webview-subpage-xiaoxi': page(),
  'tab-webview-subpage-wode': page(),
}

export type PageName = keyof typeof pages
type TypesOf<Name extends PageName> = NonNullable<(typeof pages)[Name]['types']>
export type CommandsOf<Name extends PageName> = TypesOf<Name>['commands']
export type AnswerOf<Name extends PageName> = TypesOf<Name>['answer']

type Merged<Type> = { [Field in keyof Type]: Type[Field] }
/** A command with its fields, as the page's screen gets it. */
export type MessageTo<Name extends PageName> = {
  [Dt in keyof CommandsOf<Name>]: Merged<{ dt: Dt } & CommandsOf<Name>[Dt]>
}[keyof CommandsOf<Name>]
