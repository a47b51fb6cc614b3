/*
 * Opens the app's pages one at a time and checks that each shows a text which proves that its
 * content has arrived. Tables map a page name to a command, its fields and the expected text, and
 * `openAll` walks such a table in a browser page. The tables for merchants and resellers are
 * functions, because some commands carry item details that are first fetched through the signed-in
 * page. A further test runs the main screens through axe by way of the `look` argument. The last
 * test compares the tables with the app's own list of pages, so a new page fails until it has an
 * entry.
 */
import type { Page } from '@playwright/test'
import { type CommandsOf, type PageName, pages } from '../src/pages'
import type { SpDetailReply } from '../src/server/records'
import { ask, expect, standInForPictures, test } from './fixtures'
import { screenOf } from './openPage'

/** A command that opens the page, and what the user must then see: it comes from the server, or from what was passed. */
type Openings = {
  /**
   * The inner mapping builds one tuple for each command of a page, and the index after it turns
   * these into a union. So the fields are checked against the very command beside them:
   * `showFloatInit` with the fields of another command does not compile. `& string` drops keys
   * that are not strings.
   */
  [Name in PageName]: {
    [Dt in keyof CommandsOf<Name> & string]: [dt: Dt, fields: CommandsOf<Name>[Dt], seen: string | RegExp]
  }[keyof CommandsOf<Name> & string]
}

/**
 * A list with a single entry, which is why the viewers that get it are expected to show '1 / 1'.
 */
const picture = { spImg_1: '/icon-192.png' }
/**
 * Shared by `order_sp` and `popmenu_order`. Both expect the `sp_desc` given here, so a new
 * description has to be changed there too.
 */
const loafers = { sp_id: '11', s: '', userid: '2', sp_gui_ges_in: '', sp_desc: '豆豆鞋', sp_price: '129' }

type Details = Record<'product' | 'article', SpDetailReply>

/**
 * The details may only be handed on here, never read: the last test calls this with an empty
 * object, where `product` is undefined and reading a property of it would throw. `satisfies`
 * checks each entry against its page, and `Partial` is needed because no single table covers all
 * pages.
 */
const toMerchants = ({ product, article }: Details) =>
  ({
    index1: ['hidePaiX', {}, '衣品工厂店'],
    cebianPaiNav: ['', {}, '推文'],
    cebianPaiNav__dcfb: ['', {}, '点这里发布商品'],
    download_apk: ['', { download_url: '/new.apk', update_tips: '更快了' }, '更快了'],
    'tab-dianpu': ['refreshNowInit', {}, '法式碎花收腰连衣裙'],
    spDetailViewBigImg_preview: [
      'refreshNowX',
      {
        spId: '1',
        spPicN: '1',
        dwx: '',
        all_small_pic_json: picture,
        all_big_pic_json: picture,
        all_big_pic_json_smaller600: picture,
      },
      '1 / 1',
    ],
    user_barcode_weixin: ['getMyWeixinBarcode', {}, '推广二维码'],
    sp_leibie_user: ['sp_user_fenlei_show', { chosen: [] }, '连衣裙'],
    sp_wa_tag: ['list_sp__tag', { dw: 'sp_xiaoshou', spId: '0' }, '厂家直销'],
    duoXuan: ['dp_fuwu_show', { chosen: [] }, '一件代发'],
    'tab-wode-guige': ['sp_user_guige_show', {}, '尺码'],
    webview_float_select_guige_piliang: ['showFloatInit', { tipTitle: '选规格' }, '尺码'],
    fabu_shangpin: ['showEditSp', { spId: '1', spDataJson: product, dwx: '', dw: 'sp', addToMy: 'no' }, '编辑商品'],
    toWeidian: ['', { sp_id: '1', s: '', from_page: '' }, '微店'],
    fabu_shangpin_toweidian: ['showEditSp', { spId: '1', spDataJson: product }, '导出商品到我的微店'],
    fabu_tuiwen: ['showEditSp', { spId: '7', spDataJson: article, dwx: '', dw: 'tw', addToMy: 'no' }, '编辑推文'],
    wode_daiyanzheng: ['refreshNow', {}, '新手小店'],
    wode_fenxiao_tuandui: ['refreshNow', {}, '转转小店'],
    wode_fenxiao_shezhi: ['refreshNow', {}, '分销申请需要审核'],
    me: ['getMyDetail', {}, 'yipin'],
    me_dp_detail: ['getMyDpDetail', {}, '店铺主营'],
    setting: ['', {}, '检查更新'],
    order_of_mine: ['showReceive', { order_type: '0', userId: '1' }, 'YP1001'],
    index1_bak: ['', {}, '我发布的'],
    index1_FaBuNeirong: ['', {}, '添加动态'],
    webview_float_select_guige: ['showFloatInit', { tipTitle: '选规格' }, '尺码'],
    renZheng: ['', {}, '提交认证'],
    'tab-yingyong': ['refreshNowInit', {}, '今日转发'],
    'tab-xiaoxi': ['refreshNow', {}, '转转小店'],
    'setting.old': ['', {}, '评分鼓励'],
    fabu_wenan: ['showEditSp', { spId: '1', spDataJson: product }, '编辑'],
    xuan_pic: ['refreshNow', {}, '选图'],
    xuan_pic__no: ['refreshNow', {}, '选图'],
    xuan_pic_no: ['refreshNow', {}, '选图'],
    'tab-tongxunlu': ['show_fxs', {}, '新手小店'],
    dai_yan_zheng: ['refreshNow', {}, '新手小店'],
    tab_wode_shoucang_wa: ['refreshNow', {}, '法式碎花收腰连衣裙'],
  }) satisfies Partial<Openings>

/**
 * The same rule holds as for merchants: `article` is passed on unread. Where the expected text
 * also stands in the fields, as with `popmenu_search` or `wc_open_weixin`, entry and text have to
 * change together.
 */
const toResellers = ({ article }: Details) =>
  ({
    popmenu_search: ['', { placeholder: '找什么' }, '搜索'],
    'tab-kanxinkuan': ['refreshNowInit', {}, '南湖鞋包批发'],
    'tab-kanxinkuan_share': [
      'refreshNowX',
      { sp_id: '1', sp_user_id: '1', sp_desc: '', sp_price: '', sp_pic_720_arr: '', sp_pic_240_all_arr: '' },
      '分享图片',
    ],
    webview_float: ['showFloatInit', { params_: { share_what: 'share_yaoqing' } }, '微信朋友'],
    user_barcode: ['', { dw: 'loadBarcodePic' }, '我的二维码名片'],
    yaoqing: ['', { yqs: '/ruv/help_jx_xinshou.php' }, '邀请分销商关注'],
    wc_open_weixin: ['', { open_app: 'weixin', open_tips: '图片都在相册里了' }, '图片都在相册里了'],
    zhuan_fa_tip: ['', {}, '商品图片已保存到手机'],
    webview_yulan_embed: ['yulan', { open_url: '/ruv/help_jx_xinshou.php', open_title: '新手使用' }, '新手使用'],
    tuiwen_preview: [
      'showDetail',
      { sp_id: '7', spDataJson: article, dw: 'tw', doc_type: '4', fromWebviewId: '' },
      '教你看懂洗涤标签',
    ],
    'tab-tongxunlu03': ['refreshNowInit', {}, '衣品工厂店'],
    search_shangjia: ['refreshNow', {}, 'zhuanzhuan'],
    barcode_scan: ['', {}, '从相册选择二维码'],
    wode_guanzhu_deShangJia: ['refreshNow', {}, '南湖鞋包批发'],
    'tab-wode': ['refreshNowInit', {}, 'zhuanzhuan'],
    meUpdate: ['update', { dw: 'userNickName' }, '店铺名称'],
    user_morvel_name: ['setMorvel_name', { old_morvel_name: 'zhuanzhuan' }, '设置禾栈号'],
    showDpDetail: ['refreshNowX', { userId: '1' }, '海珠区布市路18号3楼'],
    'tab-wode-huiyuan_shengji': ['', { user_grade: '0' }, '￥198/年'],
    shouhuoren_dizhi: ['refreshNowX', { dw: '' }, '收货人'],
    shouhuoren_dizhi_newupdate: ['refreshNowX', { dw: '' }, '详细地址'],
    order_sp: ['showButton', { ...loafers, sp_pic_720_arr: '', sp_bian_hao: '' }, '豆豆鞋'],
    'tab-xiaoxi_': ['refreshNowInit', {}, '衣品工厂店'],
    'tab-xiaoxi_sys': ['refreshSysMsg', {}, '禾栈'],
    'tab-xiaoxi-im': [
      'refreshIm',
      { imUserId: '1', imUserNickname: '衣品工厂店', imUserTx: '', wode_im_id: '1', last_refresh_detail_id: '0' },
      '衣品工厂店',
    ],
    dialog_send_msg: [
      '',
      { imgIn: '/icon-192.png', spId: '11', spSenderUserId: '2', spDesc: '豆豆鞋', spPrice: '129' },
      '豆豆鞋',
    ],
    'tab-kanxinkuan-': ['refreshNowInit', {}, '南湖鞋包批发'],
    'tab-dianpu-sj': ['showSj__single', { userId: '2' }, '南湖鞋包批发'],
    'tab-guang': ['refreshGuang', { wx: 'pinPaiGuan' }, '南湖鞋包批发'],
    'tab-wenan': ['refreshNowX', { dw: 'zuixin' }, '代发'],
    share_barcode_to: ['', { dw: 'shengChengSp_barcode', sp_id: '1' }, '商品二维码'],
    index1__no: ['', {}, '南湖鞋包批发'],
    empty1: ['', {}, 'empty1'],
    cebianLeftMenu: ['', {}, '我收藏的'],
    cebianNav: ['refreshNow', {}, '转转小店'],
    cebianShareNav: ['showButton', { sp_id: '1', s: '' }, 'QQ空间'],
    spDetailPullDownX: ['refreshNowX', {}, '韩系加绒连帽卫衣'],
    spDetailPullDownX_img: ['refreshNowX', {}, ''],
    spDetailPullDownX_detail: ['refreshNowX', { spPicN: '1' }, '1 / 2'],
    spDetail: ['refreshNow', {}, '韩系加绒连帽卫衣'],
    spDetailViewBigImg: [
      'refreshNowX',
      { spPicN: '1', dwx: '', all_small_pic_json: picture, all_big_pic_json: picture },
      '1 / 1',
    ],
    popmenu_order: ['showButton', loafers, '豆豆鞋'],
    popmenux: ['', {}, '添加文案'],
    'tab-faxian_1128': ['', {}, '我提交的订单'],
    'tab-wode-help': ['', {}, 'hezhan_kefu'],
    'tab-xiaoxi.bak': ['', {}, 'xiaoxi'],
    fabu_shangpin_wode: ['newSp', {}, '保存到我的商品'],
    wode_guanzhu: ['refreshNow', {}, '南湖鞋包批发'],
    userDetail: ['refreshNow', { userId: '2' }, '鞋包源头货'],
    // Pictures alone, and below them the end.
    tab_wode_shoucang_sp: ['refreshNow', {}, '没有更多了'],
    test: ['', {}, '热销'],
    main: ['', {}, '您已成功登录'],
    'tab-webview-subpage-guang': ['', {}, '品牌展厅'],
    'tab-webview-subpage-kanxinkuan': ['', {}, '看新款'],
    'tab-webview-subpage-xiaoxi': ['', {}, '韩梅梅'],
    'tab-webview-subpage-wode': ['', {}, '店铺预览'],
  }) satisfies Partial<Openings>

/**
 * A plain object, since none of these commands needs details from the server, and there is no
 * session here to ask with.
 */
const toNobody = {
  login: ['loadAuthThird', {}, '忘记密码'],
  reg: ['reg', {}, '帐号注册'],
  forget_password: ['show', {}, '重置密码'],
  me_update_pwd: ['me_update_pwd', {}, '原密码'],
  reg2: ['reg', {}, '服饰鞋包'],
} satisfies Partial<Openings>

/** Where users spend their time, beside the shop and its orders. */
const MAIN = [
  'tab-kanxinkuan',
  'tab-kanxinkuan_share',
  'tab-tongxunlu03',
  'tab-wode',
  'fabu_shangpin',
  'order_sp',
  'shouhuoren_dizhi_newupdate',
  'tab-xiaoxi_',
  'tab-xiaoxi-im',
  // It ends the session.
  'login',
] as const

/** These show nothing and lead on. */
const PASSAGES = ['index', 'index__no'] as const

/** Two items with all that editors need. */
async function detailsFor(page: Page): Promise<Details> {
  // The ids have to match those in the tables: the entries that pass `product` name item 1, and
  // those that pass `article` name item 7.
  const detailOf = (spId: number) =>
    ask(page, 'at_get_detail_20161122', { dt: 'getSpDetail_0111_061122', spId, dwm: 'memo' })
  return { product: await detailOf(1), article: await detailOf(7) }
}

/**
 * Just the part of axe's interface that is used here. The library arrives as a script in the page,
 * so its global has no type of its own.
 */
interface Axe {
  run(
    where: object,
    options: object,
  ): Promise<{ violations: { id: string; impact: string; nodes: { html: string }[] }[] }>
}

/** Opens one page after the other, each over the launch screen alone. `look` gives what is wrong there. */
async function openAll(page: Page, openings: Partial<Openings>, look = async (): Promise<string[]> => []) {
  // One listener serves the whole walk and fills this list with uncaught errors from the browser
  // page. It is emptied after each opening, so that an error is charged to the page that was open
  // when it came.
  const errors: string[] = []
  page.on('pageerror', ({ message }) => errors.push(message))
  for (const [name, [dt, fields, seen]] of Object.entries(openings)) {
    await test.step(name, async () => {
      // A handle is kept because the screen is a live object in the browser, and `close` has to be
      // called on it later. `Object.entries` loses the link between a name, its command and its
      // fields, hence the casts; the tables have been checked by then. Each screen gets the id
      // 'opened', so the same locator finds it whatever page it shows.
      const opened = await page.evaluateHandle(
        ([name, dt, fields]) =>
          window.client.openPage(name as 'main', dt as '', fields, { id: 'opened', animation: 'none' }),
        [name, dt, fields] as const,
      )
      // Soft checks note a failure and let the walk go on, so one run can name several faulty
      // pages. Waiting for the text first also means that `look` judges a page that has its
      // content.
      await expect.soft(screenOf(page, 'opened'), name).toContainText(seen, { timeout: 5000 })
      expect.soft(await look(), name).toEqual([])
      await opened.evaluate((screen) => screen.close())
      // This check is not soft. The next page takes the same id, and a screen left behind could be
      // mistaken for it.
      await expect(screenOf(page, 'opened')).toHaveCount(0)
      // Checked after closing, so that errors thrown while the screen goes away count as well.
      expect.soft(errors, name).toEqual([])
      errors.length = 0
    })
  }
}

test.beforeEach(async ({ page }) => {
  await standInForPictures(page)
  // The script runs before the page's own scripts on each navigation, so the id is in storage from
  // the start. `spDetail`, for one, is opened with no fields at all, so its item cannot come from
  // the command.
  await page.addInitScript(() => localStorage.setItem('view_spId', '1'))
})

test('every page that a merchant opens shows what it is for', async ({ signIn }) => {
  const page = await signIn('yipin')
  await openAll(page, toMerchants(await detailsFor(page)))
})

test('every page that a reseller opens shows what it is for', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await openAll(page, toResellers(await detailsFor(page)))
})

test('the main screens can be read with weak eyes, and by a screen reader', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  // The script belongs to the document that is loaded now, so it is added after signing in; a
  // later navigation would drop it.
  await page.addScriptTag({ path: 'node_modules/axe-core/axe.min.js' })
  const details = await detailsFor(page)
  // The merchants' table is needed too, though a reseller is signed in: `fabu_shangpin` stands
  // there.
  const all: Partial<Openings> = { ...toMerchants(details), ...toResellers(details), ...toNobody }
  // `order_of_mine` has an entry of its own, since the one for merchants expects an order of user
  // 1, and this session is not his. String keys keep the order in which they were added, so the
  // pages open as `MAIN` lists them, with the login at the end.
  const main = {
    order_of_mine: ['showReceive', { order_type: '0', userId: '3' }, 'ZZ1041'],
    ...Object.fromEntries(MAIN.map((name) => [name, all[name]])),
  } satisfies Partial<Openings>
  await openAll(page, main, () =>
    page.evaluate(async () => {
      const { axe } = window as unknown as { axe: Axe }
      // The colours of an order's status are the service's own.
      const { violations } = await axe.run({ include: '[data-screen=opened]', exclude: '.order strong' }, {})
      // Findings of lesser impact are dropped. The rest becomes one line for each element: two
      // violations with one and three nodes give four lines, and an empty list is a pass.
      return violations
        .filter(({ impact }) => impact === 'serious' || impact === 'critical')
        .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
    }),
  )
})

test('every page for whoever is not signed in shows what it is for', async ({ page }) => {
  await page.goto('/')
  // The login must have come up by itself before other pages are opened over it. The table's own
  // `login` gets the id 'opened', so the two are not confused.
  await expect(screenOf(page, 'login')).toBeVisible()
  await openAll(page, toNobody)
})

test('an older start page shows nothing, and leads whoever has no session to the login', async ({ page }) => {
  await page.goto('/')
  for (const name of PASSAGES) {
    // In the second round this also shows that the first start page has led back to the login.
    await expect(screenOf(page, 'login')).toBeVisible()
    // No id is given this time, so the screen is looked up under the page's name.
    const start = await page.evaluateHandle((name) => window.client.openPage(name, 'any' as '', {}), name)
    await expect(screenOf(page, name)).toBeHidden()
    // Even when told to show itself, the start page has to stay hidden. `toBeHidden` also passes
    // when there is no such element.
    await start.evaluate((screen) => screen.show())
    await expect(screenOf(page, name)).toBeHidden()
  }
  await expect(screenOf(page, 'login')).toBeVisible()
})

test('no page is left out here', () => {
  // Only the keys of the tables matter here, so empty details will do.
  const names = {} as Details
  const opened = [...PASSAGES, ...Object.keys({ ...toMerchants(names), ...toResellers(names), ...toNobody })]
  // A failure lists the names that lack an entry. The other direction, an entry for a page that
  // does not exist, is left to the types.
  expect(Object.keys(pages).filter((name) => !opened.includes(name))).toEqual([])
})
