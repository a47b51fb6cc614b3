import type {
  CanAddReply,
  Conversation,
  FenLeiRecord,
  GuiGeDef,
  GzListReply,
  GzState,
  Id,
  ImListRecord,
  ImRecord,
  Invitation,
  ListReply,
  MyDetailRecord,
  OrderConsignee,
  OrderRecord,
  OrderStatusChange,
  SaveReply,
  Scope,
  ServerReply,
  ShangJiaRecord,
  ShopOwnerRecord,
  ShopProfileRecord,
  ShrRecord,
  SpDetailReply,
  SpListReply,
  SpRecord,
  SysMsgRecord,
  SysTagRecord,
  UploadGrant,
  UserDetailRecord,
  UserRecord,
  ZhuYingNode,
} from './records'
import { PAY_SERVER } from './settings'

/**
 * What a command says of who is asking, beside its own fields. "user": id and token. "token", "id": one of them.
 * "signed": both with the session id, under a signature. "tokenAndSigned": the token beside that.
 */
export type Identity = 'user' | 'token' | 'id' | 'signed' | 'tokenAndSigned'

export interface Command<Fields = object, Reply = object> {
  /** The server's script that takes it. */
  script: string
  /** What the server calls it, where the table has that name for another script already. */
  dt?: string
  /** The code of success. Without one every answer counts. */
  ok?: string
  /** It is asked for records: without any, they are none, whatever the code, unless the server refuses in words. */
  isList?: boolean
  identity?: Identity
  /** Where its script lies, if not on the main server. */
  base?: string
  /** It is asked for a user. What they have never said of themselves may come as the word "null". */
  isUser?: boolean
  /** The answer is for another service, and goes there as it came. */
  isPassedOn?: boolean
  /** For the compiler alone. */
  types?: { fields: Fields; reply: Reply & ServerReply }
}

// eslint-disable-next-line @typescript-eslint/no-empty-object-type
const command = <Fields extends object = {}, Reply extends object = {}>(
  script: string,
  ok?: string,
  identity?: Identity,
): Command<Fields, Reply> => ({ script, ok, identity })

/** One that is asked for records. */
const list = <Fields extends object, Reply extends object>(
  ...what: Parameters<typeof command>
): Command<Fields, Reply> => ({ ...command<Fields, Reply>(...what), isList: true })

/** One that is asked for a user. */
const user = <Fields extends object, Reply extends object>(
  ...what: Parameters<typeof command>
): Command<Fields, Reply> => ({ ...command<Fields, Reply>(...what), isUser: true })

/** For commands whose form is built as parts, in an order of its own. */
type Parts = Record<string, string>

interface Consignee extends Omit<ShrRecord, 'shr_id' | 'shr_stringify'> {
  dw: ''
  /** "" for a new one. */
  update_shr_id: Id
}

/** The older form asks for no consignee and no memo. */
interface OrderedItem extends Partial<OrderConsignee> {
  /** The seller's. */
  userid_of_sp: Id
  selected_gui_ge_name: string
  selected_gui_ge_price: string
  total_order_nums: Id
  total_order_price: string
  selected_sp_desc: string
  sp_id: Id
  sp_bian_hao?: string
  order_memo?: string
  /** The addresses of nine pictures, "" where there are fewer. */
  sp_pic_720_arr_json?: string
}

interface ItemsAsked {
  page: number
  dw: string
  dw1: Scope
  doc_type: string
  viewUserId: Id | null
  currentShowFenLeiId: Id
  searchStr: string
  /** Where the list stands. */
  sdt: string
  /** "memo" brings the owner's private notes. */
  dwm?: string
}

/** Every command that the client sends: its script, its code of success, who is asking, its fields and its answer. */
export const commands = {
  // ---- Sign-in and session
  /** Whether the stored session still holds. */
  dt_checkUserLogin_0928: command('at_0217', '0000', 'user'),
  dtUserLogin_0329: user<{ userMobile: string; userPwd: string; login_os: string; login_ver: string }, UserRecord>(
    'at_0217',
    '000',
  ),
  /** Has an SMS code sent for a registration. */
  getYzm: command<{ userMobile: string }>('at_new', '000'),
  userReg133: user<
    {
      userMobile: string
      userPwd1: string
      userPwd2: string
      userNickName: string
      morvel_name_pre: string
      apiver: string
      yzm: string
      authClick: string
      userOpenId: string
      kefu_weixin: string
      /** A supplier's handle or invitation code. */
      jxhao: string
      reg_ver: string
      reg_os: string
    },
    UserRecord
  >('at_new_1.3.5', '001'),
  /** Has an SMS code sent for a password reset. */
  getYzm_0217: command<{ userMobile: string }>('at_0217', '000'),
  userResetPwd: user<{ userMobile: string; userPwd1: string; userPwd2: string; yzm: string }, UserRecord>(
    'at_0217',
    '0000',
  ),
  updatePwd: command<{ pwd0: string; pwd1: string; pwd2: string }>('at_new', '918', 'token'),
  /** Completes the follow that a registration asked for. "0002": nothing to do. */
  addGuangzhuFromReg2: command('at_new', undefined, 'user'),

  // ---- Lists of items
  /** Items by scope (`dw1`) and kind; `userId` is who looks. */
  getXinKuanFromAuser_ALL_GUANZHU: list<ItemsAsked, SpListReply>('at_get_20161129', '017', 'id'),
  /** The same on the older feed. */
  getXinKuanFromAuser_older: {
    ...list<Omit<ItemsAsked, 'sdt'>, SpListReply>('at_get', '017', 'id'),
    dt: 'getXinKuanFromAuser_ALL_GUANZHU',
  },
  getXinKuan: list<{ page: number; dw: string }, SpListReply>('at_new', '017', 'id'),
  getShangJiaXX: list<{ page: number; dw: string }, ListReply<'user', ShangJiaRecord>>('at_new', '017', 'id'),
  /** One user's items. */
  getWode_shangPin: list<{ page: number; userId: Id }, SpListReply>('at_new', '017', 'token'),
  /** One user's favourites. */
  getWode_shangCang: list<{ page: number; userId: Id }, SpListReply>('at_new', '017', 'token'),
  getWode_shangCang_sp: list<{ page: number; doc_type: 'shoucang_sp' | 'shoucang_wa' }, SpListReply>(
    'at_get',
    '017',
    'id',
  ),

  // ---- One item
  /** An item as lists show it; none when it has been deleted. */
  getSpSingleLine_0321: list<{ spId: Id; dwm?: string }, { sp0?: SpRecord }>('at_get', '017', 'user'),
  /** An own item to edit, an article to read. */
  getSpDetail_0111_061122: command<{ spId: Id; dw: string; dwm?: string }, SpDetailReply>(
    'at_get_detail_20161122',
    '017',
    'id',
  ),
  /** Another merchant's item to copy, an item to export. */
  getSpDetail_0111: command<
    {
      spId: Id
      dw: string
      dwxxx?: string
      dwyyy?: string
      userToken?: string | null
      dtVer?: string
      dtApp?: string
      /** Leads to the user whose authorisation `res` is. */
      u_token: string
      res: string
      afterAuth: 'yes' | 'no'
    },
    SpDetailReply
  >('at_get_detail', '017'),
  /** The same on older screens. Only whoever reads the item says who they are. */
  getSpDetail: command<
    { spId: Id | null; userId?: string | null; dw?: string; u_token?: string; res?: string; afterAuth?: 'yes' | 'no' },
    SpDetailReply
  >('at_new', '017'),
  getShangPin: command<{ sp_id: Id; dw?: string }, { sp0: SpRecord }>('at_new', '017', 'id'),

  // ---- Publishing, and what can be done with an item
  /** Whether one more item may be published. */
  checkIfCanAdd: command<object, CanAddReply>('at_get', undefined, 'user'),
  addShangPin_0120_0407_061122: command<Parts, SaveReply>('at_update_sp061122'),
  updateShangPin_0120_0407_061112: command<Parts, SaveReply>('at_update_sp061122'),
  addShangPin: command<Parts>('at_new'),
  doDelIt: command<{ spId: Id; dwx?: string }>('at_new', '0000', 'id'),
  /** Lets an own item lead the lists. */
  shuaxin_zhiding_sp: command<{ spId: Id }>('at_0217', '0000', 'user'),
  doLikeIt: command<{ beiLikeSpid: Id; dw: 'addLikeIt' | 'delLikeIt' }>('at_new', '0000', 'id'),
  /** The addresses of an item's pictures with its publisher's watermark, joined by "||". */
  get_sp_shuiyin_pic: command<
    {
      spId: Id
      s: string
      ss: string
      userId?: string | null
      sp_user_id?: Id
      addZfLog?: string
      fromDevice?: string
      dtVer?: string
    },
    { sp_pic_720_arr?: string }
  >('at_get_sp_shuiyin', '0000'),
  /** Notes that the user has forwarded an item. */
  addZfLog: command<{ spId: Id; sp_user_id: Id; fromDevice: string; dtVer: string }>(
    'at_get_sp_shuiyin',
    undefined,
    'id',
  ),
  removeFromZhuanFaList: command<{ sp_id: Id; zf_id?: Id }>('at_new_1.3.5', '0000', 'user'),

  // ---- Categories, tags, specifications
  /** The item categories, in two levels. */
  getUserZhuYing_sub_0718: command<object, { userZhuYing_sub: ZhuYingNode[] }>('at_setting', '0000'),
  /** The main lines of business. */
  getUserZhuYing: command<object, { userZhuYing: ZhuYingNode[] }>('at_setting', '0000'),
  /** Own categories; another user's without a token, by `viewUserId`. */
  getUserLeiBie: list<{ userToken: string | null; viewUserId?: Id }, ListReply<'wdlb', FenLeiRecord>>('at_new', '918'),
  newLeiBie: command<{ fenlei_name: string }, FenLeiRecord>('at_new', '918', 'token'),
  updateLeiBie: command<FenLeiRecord, { fenlei_name: string }>('at_new', '918', 'token'),
  delLeiBie: command<{ fenlei_id: Id }>('at_new', '918', 'token'),
  /** The service's own tags of one family. */
  list_sp__tag: list<{ spId: Id; dw: 'wa_wanan' | 'sp_xiaoshou' | 'sp_fengge' }, ListReply<'wdlb', SysTagRecord>>(
    'at_sp_sys_tag',
    '918',
    'token',
  ),
  getUserGuiGe__and_zhi: list<object, { c: Id; list: GuiGeDef[] }>('at_guige', '918', 'token'),
  newGuiGe: command<{ gui_ge_name: string }, { gui_ge_id: Id; gui_ge_name: string }>('at_guige', '918', 'token'),
  updateGuiGe: command<{ gui_ge_name: string; gui_ge_id: Id }, { gui_ge_name: string }>('at_guige', '918', 'token'),
  delGuiGe: command<{ gui_ge_id: Id }>('at_guige', '918', 'token'),
  newGuiGeZhi: command<{ gui_ge_zhi_name: string; gui_ge_id: Id }, { gui_ge_zhi_id: Id; gui_ge_zhi_name: string }>(
    'at_guige',
    '918',
    'token',
  ),
  updateGuiGeZhi: command<{ gui_ge_zhi_name: string; gui_ge_zhi_id: Id }, { gui_ge_zhi_name: string }>(
    'at_guige',
    '918',
    'token',
  ),
  delGuiGeZhi: command<{ gui_ge_zhi_id: Id }>('at_guige', '918', 'token'),

  // ---- Follows and contacts
  /** Follows by key or by id, or ends a follow. `isNeedShenhe` "1": it waits for approval. */
  doGuanZhu: command<
    { beiGzUserIdMd5?: string; beiGzUserId: Id; userToken?: string | null; dw: 'addGuanzhu' | 'delGuanzhu' },
    { isNeedShenhe?: Id }
  >('at_new', '0000', 'id'),
  doGuanZhu_20160529_from_saoyisao: command<{ beiGzUserIdMd5: string; beiGzUserId: '0'; dw: 'addGuanzhu' }>(
    'at_new',
    '0000',
    'user',
  ),
  /** Removes a follower: `userId` is theirs, `beiGzUserId` the own one. */
  delFensi: command<{ beiGzUserIdMd5: ''; userId: Id; beiGzUserId: Id | null; dw: '' }>('at_update1', '0000', 'token'),
  opYanZheng: command<{ fensiUserId: Id; dw: 'tong_guo' | 'hu_lue' }>('at_new', '0000', 'user'),
  /** The users whom I follow. */
  getWode_guanZhu_0127: list<{ page: number; pageSizeU: ''; str: string }, GzListReply>('at_tongxunlu', '017', 'user'),
  /** Which list the feed begins with. */
  getWode_guanZhu_toWhere: {
    ...command<{ page: 0; toWhere: 'toWhere' }, { toWhere?: Scope }>('at_tongxunlu', '017', 'id'),
    dt: 'getWode_guanZhu_0127',
  },
  getWode_guanZhu___fensi_0127: list<{ page: number; pageSizeU?: ''; str: string }, GzListReply>(
    'at_tongxunlu',
    '017',
    'user',
  ),
  /** With a token only the followers who wait for a decision. Where nobody does, their number says so, whatever the code. */
  getWode_fenSi: list<{ page: number; userId?: Id; userToken?: string | null }, GzListReply>('at_new', undefined, 'id'),
  getWode_guanZhu: list<{ page: number; userId: Id }, GzListReply>('at_new', '017', 'token'),
  getWode_guanZhu___fensi: list<{ page: number; userId: Id }, GzListReply>('at_new', '017', 'token'),
  getWode_guanZhu___fensi_0127__zhuanfa_zuiduo: list<object, GzListReply>('at_tongxunlu', '017', 'user'),
  /** How many followers wait for approval, in three ages of the protocol. */
  check_daishenhe: command<object, { guan_zhu_sums?: Id }>('at_tongxunlu', undefined, 'user'),
  getWode_fenSi_count: command<object, { c?: Id }>('at_get', undefined, 'user'),
  getWoDeDaiYanzheng_x: command<object, { c?: Id }>('at_new', undefined, 'user'),
  check_is_guanZhu: command<{ isGzUserId: Id }, GzState>('at_tongxunlu', '017', 'id'),
  searchUser_1208: user<{ findUserId: string }, UserDetailRecord & { userId_qr_md5: string }>('at_get', '017', 'user'),

  // ---- Profile, shop profile, settings
  getMyDetail_1208: user<object, MyDetailRecord>('at_get', '0000', 'user'),
  /** A shop's owner; `visitorUserId` is who looks. */
  getUserDetail_0217: user<{ userId: Id | null; visitorUserId: string | null }, ShopOwnerRecord>('at_get', '0000'),
  getUserDetail_1208: user<{ userId: Id }, UserDetailRecord>('at_get', '0000', 'token'),
  getUserDetail: user<{ userId: Id; visitorUserId: string | null }, ShopProfileRecord>('at_new', '0000', 'token'),
  /** Changes the one field that `dw` names. */
  updateUserInfo_1214: command<Parts>('at_update1', '918', 'token'),
  updateUserInfo_1013: command<{ kefu_shengshi: string; user_sheng: string; user_shi: string }>(
    'at_update1',
    '918',
    'token',
  ),
  updateUserZhuYing_1013: command<{ userZhuYing: string }>('at_update1', '918', 'token'),
  updateUser_MorVelName: command<{ morvel_name: string }, { morvel_name: string }>('at_new_1.3.5', '017', 'user'),
  /** A grant for the avatar, or for the promotion picture. */
  getTokenX_7: command<{ dw?: 'updateUserWxPic' }, UploadGrant>('at_7', '0000', 'user'),
  updateMeDpInfo: command<Parts>('at_new'),
  userRenZheng: command<{ dp_name: string; user_type: '1' | '2'; dp_lxfs: string; dp_address: string }>(
    'at_new',
    '918',
    'user',
  ),
  global_users_setting: command<object, { addShuiYin: Id; fenXiaoShenHe: Id }>('at_update1', '0000', 'user'),
  update_global_users_setting: command<{ dw_key: 'addShuiYin' | 'fenXiaoShenHe'; dw_value: '0' | '1' }>(
    'at_update1',
    '0000',
    'user',
  ),
  getMyYaoqingUrl: command<object, Invitation>('at_new', '0000', 'user'),

  // ---- Membership, payment, versions
  getHtmlInfo__jxrd_shengji: command<{ user_grade: Id }, { imgs_info: string }>('at_get', '0000'),
  getHtmlInfo: command<{ user_grade: Id }, { niandu_sheng_ji_btn_label: string; niandu_sheng_ji_type: string }>(
    'at_get',
    '0000',
  ),
  /** A payment order. A refusal has none. */
  reqPayChartWx____chongzhi___v20180725: {
    ...command<{ chwho: 'jxrd'; dt_w: string }, { r?: object }>('jxrd_x_pay_op___20180725', undefined, 'signed'),
    base: PAY_SERVER,
    isPassedOn: true,
  },
  /** `urlx`: where a newer version is, "" for none. */
  checkVer_0807: command<{ cCode: number; dt_deveice: string }, { urlx?: string; update_tips?: string }>('at_ver'),
  checkVer: command<{ cCode: number }, { urlx?: string; update_tips?: string }>('at_ver'),

  // ---- Orders and consignees
  get_my_order: list<
    {
      page: number
      orderType_sender_or_receiver: 'order_type_receiver' | 'order_type_sender'
      orderType: Id
      G_dingdan_key: string
    },
    ListReply<'sp', OrderRecord>
  >('at_order_get', '017', 'user'),
  tijiao_order: command<OrderedItem>('at_order_submit', '0000', 'user'),
  /** The seller's new status for an order; `userId` is the buyer's. */
  add_order_status: command<
    { order_sp_userId: Id; userId: Id; order_id__order_id__: Id; order_memo: string; order_type: Id },
    { s_order_type: Id; s_order_id: Id; s_order_sp_fabu_userId: Id; s_order_tijiao_userId: Id }
  >('at_order_submit', '0000', 'token'),
  get_order_wuliu: list<{ orderId: Id; userId222: Id; uid: Id }, ListReply<'sp', OrderConsignee>>(
    'at_order_get',
    '017',
    'user',
  ),
  get_order_type_update_log: list<{ orderId: Id; uid: Id }, ListReply<'sp', OrderStatusChange>>(
    'at_order_get',
    '017',
    'user',
  ),
  /** Cancels an order that is not paid yet. */
  doDelOrder: command<{ orderId: Id }>('at_order_get', '0000', 'user'),
  getAllShouHuoRen: list<{ dw: '' }, { c: Id; shr: ShrRecord[] }>('at_shouhuoren', '0000', 'tokenAndSigned'),
  add_shouhuoren: command<Consignee>('at_shouhuoren', '0000', 'tokenAndSigned'),
  update_shouhuoren: command<Consignee>('at_shouhuoren', '0000', 'tokenAndSigned'),
  del_shouhuoren: command<{ shr_id: Id; dw: '' }>('at_shouhuoren', '0000', 'tokenAndSigned'),

  // ---- Messages
  /** Finds or begins the conversation with a user. */
  addToIm_20160215: command<{ imUserId: Id }, Conversation>('at_tongxunlu', '0000', 'user'),
  /** The two users' names on the push socket. */
  getImChat: command<{ imUserId: Id }, { g_fromUser: string; g_toUser: string }>('at_xiaoxi', '0000', 'user'),
  /** The newest ten ("last10"), or the ten before a message; the newest first. */
  getWoDeIMdetail_latest__0129: list<
    { wode_im_id: Id; last_refresh_detail_id: Id; senderUserId: Id; before_im_id: Id },
    ListReply<'im', ImRecord>
  >('at_xiaoxi', undefined, 'user'),
  /** What the other user has written since; the oldest first. */
  getWoDeIMdetail_OnlyIReceived__0129: list<
    { wode_im_id: Id; last_refresh_detail_id: Id; senderUserId: Id },
    ListReply<'im', ImRecord>
  >('at_xiaoxi', undefined, 'user'),
  sendMsg__0129: command<Parts, Partial<UploadGrant> & { lastImId?: Id; tmp_file_in?: string }>(
    'at_xiaoxi',
    '0000',
    'token',
  ),
  /** Marks the other user's messages as read: `userId` is theirs, `imUserId` the own one. */
  setZeroWoDeIM__0129: command<{ userId: Id; imUserId: Id | null; id: Id }>('at_xiaoxi', undefined, 'token'),
  getWoDeIM_newMsg_0204: command<object, { c?: Id }>('at_xiaoxi', '0000', 'user'),
  getWoDeIM_x__1011: list<object, ListReply<'im', ImListRecord>>('at_xiaoxi', '0000', 'user'),
  getWoDeIM_x: list<object, ListReply<'im', ImListRecord>>('at_new', '0000', 'user'),
  removeFromgImlist: command<{ imid: Id; toUserId: Id }>('at_xiaoxi', '0000', 'user'),
  getSysMsg: list<{ dw?: 'getLastMsg' }, ListReply<'sysMsg', SysMsgRecord>>('at_xiaoxi', '0000', 'user'),

  // ---- Articles and text posts
  /** A picture: the article as a whole. */
  spQrCode_zhuantuiwen: command<{
    dw: 'returnImgUrl'
    sp_id: Id
    dai_erweima: 'yes' | 'no'
    viewUserId_: Id | null
    surl: ''
    scontent: ''
    user_token: string | null
    t: number
  }>('ruv_at_qrcode_20180724'),
  getWenAnHTML: list<
    { page: number; dw: string; viewUserId: Id; currentShowFenLeiId: Id; searchStr: string },
    SpListReply
  >('at_new', '017', 'id'),
  addWenzhang: command<Parts>('at_new'),
  updateWenzhang: command<Parts>('at_new'),
  doLikeItWenAn: command<{ beiLikeSpid: Id; dw: 'addLikeIt' | 'delLikeIt' }>('at_new', '0000', 'id'),
  doZanItWenAn: command<{ beiZanSpid: Id; dw: 'addZanIt' | 'delZanIt' }>('at_new', '0000', 'id'),

  // ---- QR pictures
  /** A picture: the card of whoever the token belongs to. */
  userQrCode_dd: command<{ dw: 'returnImgUrl'; user_token: string | null; t: number }>('at_qrcode'),
  spQrCode: command<
    { dw: 'returnImgUrl'; dww: 'useWeixinBarcode'; sp_id: Id; user_token: string | null },
    { barImg: string }
  >('at_qrcode', '0000'),

  // ---- The outside shop platform
  getUserWeidianToken_1210: command<object, { ifReAuth: string; userWeidian_access_token?: string }>(
    'at_get',
    '017',
    'id',
  ),
  /** Makes the server forget the user's platform token. */
  resetWeidianToken: command('at_update1', undefined, 'user'),
}

export type CommandName = keyof typeof commands
/** What only looks, as its name says; `getYzm` has an SMS sent. */
export type LookName = Exclude<
  Extract<CommandName, `${'get' | 'check' | 'dt_check' | 'list' | 'search' | 'global'}${string}`>,
  `getYzm${string}`
>
export const commandOf = (name: CommandName): Command & { dt: string } => ({ dt: name, ...commands[name] })

type TypesOf<Name extends CommandName> = NonNullable<(typeof commands)[Name]['types']>
export type FieldsOf<Name extends CommandName> = TypesOf<Name>['fields']
export type ReplyOf<Name extends CommandName> = TypesOf<Name>['reply']
