/**
 * What the server sends. Numbers, ids and flags come as number or as text, and are compared by value. Lists may leave
 * out what only an item's detail has.
 */

export type Id = string | number

/** What every command answers, beside its own fields. */
export interface ServerReply {
  code: string
  msg: string
}

/** The codes with which this server says yes. Each command has its own. */
export const YES = ['0000', '000', '001', '017', '918']

/** One page of a list: `c` records, in fields named by the list's prefix and their number: `sp0`, `sp1`, … */
export type ListReply<Prefix extends string, Row> = ServerReply & {
  /** None: there is nothing, or nothing after the page before. */
  c?: Id
} & { [field in `${Prefix}${number}`]?: Row }

export const recordsOf = <Prefix extends string, Reply extends ListReply<Prefix, unknown>>(
  reply: Reply,
  prefix: Prefix,
) => listOf(Array.from({ length: Number(reply.c) || 0 }, (_, index) => reply[`${prefix}${index}`]))

/** The rows of a list within an answer. An empty one may come as "" or not at all, one with gaps as a record: `{"1":…}`. */
export const listOf = <Row>(list?: Row[]) => Object.values(list ?? []).filter((row) => row != null)

/** The places of an item's pictures. */
export const SLOTS = [1, 2, 3, 4, 5, 6, 7, 8, 9] as const
export type Slot = (typeof SLOTS)[number]

/** "1" product, "2" dynamic post, "4" article. */
export type ItemKind = '1' | '2' | '4'

/** Items "guanzhu": of the merchants that I follow. "wode": of one user. "shoucang": my favourites. "zhuanfa": my forwards. */
export type Scope = 'guanzhu' | 'wode' | 'shoucang' | 'zhuanfa'

type BySlot<Before extends string, After extends string = ''> = Partial<Record<`${Before}${Slot}${After}`, string>>

/** One published item. */
export interface SpRecord
  extends BySlot<'sp_detail_pic'>, BySlot<'sp_detail_pic', '_720'>, BySlot<'sp_detail_pic', '_long'> {
  sp_id: Id
  doc_type: ItemKind | 1 | 2 | 4
  /** Its publisher. */
  userId: Id
  userNickName: string
  user_tx: string
  /** Of a product; an article's title. */
  sp_name: string
  sp_desc: string
  sp_price: string
  sp_bianhao?: string | null
  /** The specification rows, as the JSON text of a `SpGuiGeList`. */
  sp_gui_ges: string
  /** The publisher's private note; comes only when it is asked for with `dwm` "memo". */
  sp_owner_memo?: string
  /** Codes joined by "|". */
  sp_tags?: string
  spImgCount: Id
  sp_add_date: string
  sp_add_date_ymd: string
  /** 0: not among the viewer's favourites. */
  isMyLikeIt: Id
  /** Whether the viewer likes it, and follows its publisher. */
  isMyZanIt?: Id
  isMyGuanZhu?: Id
  /** How many have it among their favourites. */
  sp_fav_times?: Id
  /** Two opaque tokens, which requests for the pictures send back. */
  s: string
  ss: string
  /** An article's link. */
  tw_url?: string
  /** The forward record that put the item into the list of forwards. */
  zf_id?: Id
}

export type SpListReply = ListReply<'sp', SpRecord>

/** An item with all that its editors and its own screen need. */
export interface SpDetailRecord extends SpRecord, BySlot<'sp_desc_'>, BySlot<'sp_pic_wh_'> {
  sp_kucun?: string
  /** The second-level value of its category, "0" without one. */
  sp_leibie?: Id
  /** The owner's own categories: ids joined by "|". */
  sp_fenlei_DB?: string
  /** The chosen system tags of each family, as they were saved: titles and ids. */
  sp_sys_xiaoshou_tags?: string
  sp_sys_xiaoshou_tags_id?: string
  sp_sys_fengge_tags?: string
  sp_sys_fengge_tags_id?: string
  sp_sys_wenan_tags?: string
  sp_sys_wenan_tags_id?: string
  sp_add_date_only_date?: string
  user_weixin_qrpic?: string
}

/** Travels whole from screen to screen. */
export interface SpDetailReply extends ServerReply {
  sp0: SpDetailRecord
  userWeidian_access_token?: string
}

/** One combination of specification values. */
export interface GuiGeSet {
  c: number
  gg_list: { gg_id: string; gg_name: string; gg_zhi_id: string; gg_zhi_name: string }[]
}

/** One model of an item. An older one is a name alone. */
export interface SpGuiGe {
  sp_xinghao_new_json?: GuiGeSet
  sp_xinghao: string
  sp_price?: string
  sp_kucun?: string
}

export interface SpGuiGeList {
  all_guige_c: number
  all_guige_list: SpGuiGe[]
}

/** One specification of a user, with its values. */
export interface GuiGeDef {
  ugg_id: Id
  ugg_gui_ge_name: string
  guige_zhi_count: Id
  guige_zhi: { uggz_id: Id; uggz_zhi_name: string }[]
}

/** An own category. */
export interface FenLeiRecord {
  fenlei_id: Id
  fenlei_name: string
}

export interface SysTagRecord {
  tag_id: Id
  tag_title: string
  /** "yes" for the item asked about. */
  is_selected: string
}

/** An item category or a main business. */
export interface ZhuYingNode {
  value: string
  text: string
  children?: ZhuYingNode[]
}

/** Whether the user may publish one more item. A new item's save sends the keys back. */
export interface CanAddReply extends ServerReply {
  /** "yes", or `msg` says why not. */
  canAddNew?: string
  canKeyT?: string
  canKeyS?: string
  canKeyG?: string
}

/** Lets one file be stored. */
export interface UploadGrant {
  token: string
  key_name_: string
}

/** A saved item, with a grant for each of its nine pictures: `token0`, `key_name_0`, … An edit's may lack the id. */
export type SaveReply = ServerReply & { spId?: Id } & Record<string, unknown>

/** Who signed in, by password, registration or password reset. */
export interface UserRecord extends ServerReply {
  userId: Id
  userNickName: string
  userMobile: string
  userToken: string
  userSsid: Id
  user_leixing: Id
  userXinLangWeiBo: string
  userWeiXinId: string
  userQqId: string
  user_birth_nian: Id
  user_birth_yue: Id
  user_birth_ri: Id
  user_sex: Id
  user_qianming: string
  user_tx: string
}

/** A user, as shops and profiles show them. */
export interface UserDetailRecord extends ServerReply {
  userId?: Id
  userNickName: string
  /** A whole address, or a name under the picture base. */
  user_tx: string
  /** The handle. */
  morvel_name?: string
  userMobile?: string
  user_qianming?: string | null
  kefu_shengshi?: string | null
  dp_address?: string | null
  kefu_weixin?: string | null
  kefu_qq?: string | null
  kefu_dianhua?: string | null
}

/** The signed-in user's own record. */
export interface MyDetailRecord extends UserDetailRecord {
  /** Sent back to follow this user. */
  userId_qr_md5: string
  userZhuYing: string
  user_weixin_qrpic: string
  /** "1": new received orders. */
  is_you_dd: Id
  /** 0 or less: not a member. */
  user_grade: Id
  /** Markup for the membership area. */
  user_grade_div__html: string
  /** Today's visitors, forwards and orders. */
  jr_fk: Id
  jr_zf: Id
  jr_dd: Id
  /** The link of the own shop, and what goes with it when it is shared. */
  shareMyDpUrl: string
  msg_title: string
  msg_content: string
  share_pic: string
}

/** A shop's owner, as the shop's header shows them. */
export interface ShopOwnerRecord extends UserDetailRecord {
  /** Sent back to follow this user. */
  userId_qr_md5: string
  fabuSpShu: Id
  fabuWzShu: Id
}

/** The older record of a user, with the shop profile. */
export interface ShopProfileRecord extends UserDetailRecord {
  beiGzRenShu: Id
  gzRenShu: Id
  likeSpShu: Id
  fabuSpShu: Id
  isMyGuanZhu: Id
  /** 2 merchant, 1 buyer. */
  user_leixing: Id
  dp_name: string
  dp_leixing: Id
  /** Codes joined by "|". */
  dp_fuwu: string
  dp_zhuying: string
  dp_lxfs: string
  dp_jieshao: string
  dp_renzheng: Id
  dp_pic1_720?: string
  dp_pic2_720?: string
  dp_pic3_720?: string
}

/** A merchant among others, with the pictures of their shop. */
export interface ShangJiaRecord extends BySlot<'dp_pic', '_long'> {
  userId: Id
  userNickName: string
  user_tx: string
  isMyGuanZhu: Id
}

/** How the viewer and a merchant follow each other. */
export interface GzState extends ServerReply {
  /** "yes": may see the merchant's shop and write to them. */
  isGuanzhu: string
  /** The viewer's follow of the merchant, and the merchant's of the viewer: "no", "0" waits, "1" in force. */
  is_daita_shenhe: Id
  is_daiwo_shenhe: Id
}

/** One follow relation. */
export interface GzRecord {
  user_id: Id
  userNickName: string
  user_tx: string
  /** Follower and followed. */
  userId: Id
  beiGzUserId: Id
  /** In lists of followed users: 0 waits for their approval. */
  gz_beiGzUserTongGuo?: Id
  /** In lists of followers: 0 waits for the own decision. */
  if_beiGzUserTongGuo?: Id
}

/** A page of follow relations. `astr`: equal text means that nothing has changed. */
export interface GzListReply extends ListReply<'gz', GzRecord> {
  astr?: string
  /** The number of rows over all pages. */
  guan_zhu_sums?: Id
}

/** An invitation to follow. Title and text are encoded as parts of an address. */
export interface Invitation extends ServerReply {
  url: string
  msg_title: string
  msg_content: string
  share_pic: string
}

export interface OrderRecord {
  s_order_id: Id
  s_order_timestamp: string
  s_order_date: string
  /** 0 awaiting payment, 1 awaiting shipment, 3 shipped, 2 completed, 8 refunded or returned. */
  s_order_type: Id
  s_order_memo: string
  s_order_nums: Id
  s_order_price_heji: string
  sp_id: Id
  s_order_sp_bianhao: string
  s_order_sp_xinghao: string
  s_order_sp_desc: string
  s_order_sp_pics_1_240: string
  s_order_sp_pics_1_720: string
  /** Seller and buyer. */
  s_order_sp_fabu_userId: Id
  s_order_tijiao_userId: Id
  /** The other side. */
  gu_userId: Id
  gu_user_tx: string
  gu_userNickName: string
}

/** To whom an order goes. */
export interface OrderConsignee {
  order_shr_name: string
  order_shr_tel: string
  order_shr_youbian: string
  order_address_daifa: string
}

export interface OrderStatusChange {
  op_op_adddate: string
  op_to_order_type_cn: string
  op_op_memo: string
}

/** An address in the user's book. */
export interface ShrRecord {
  shr_id: Id
  shr_xingming: string
  shr_dianhua: string
  you_bian: Id
  shr_sheng: string
  shr_shi: string
  shr_qu: string
  shr_jiedao: string
  shr_dizhi: string
  /** "1" for the one that orders start with. */
  is_mo_ren: Id
  shr_stringify: string
}

/** One chat message. */
export interface ImRecord {
  /** Grows with time. */
  id: Id
  senderUserId: Id
  toUserId: Id
  /** 1 text, 2 picture, 3 voice, 4 product. */
  msg_type: Id
  /** A text, or the address of a file: none while that has not arrived. */
  msg_content: string | null
  msg_send_date: string
  /** "isend": from the asking user. What has come from the other one alone may lack it. */
  direction: string
  spId?: Id
  spImg?: string
  spDesc?: string
  spPrice?: string
}

/** The asking user's side of a conversation. */
export interface Conversation extends ServerReply {
  wode_im_id: Id
  last_refresh_detail_id: Id
}

/** A conversation in the list. */
export interface ImListRecord {
  id: Id
  imUserId: Id
  userNickName: string
  user_tx: string
  new_msg_count: Id
  last_refresh_detail_id: Id
  im_last_msg_timestamp: string
  im_last_msg_content: string
}

export interface SysMsgRecord {
  id: Id
  msg_content: string
  send_date: string
  send_date_cn: string
  /** "no": unread. */
  is_read: string
}
