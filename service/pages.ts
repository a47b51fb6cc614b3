/*
 * Serves the web pages and the pictures with a QR code that lie under /ruv. The help pages are
 * fixed texts prepared when the routes are registered; shops, invitations and articles are made
 * from the store at each request. Page makers return finished HTML, or undefined for what doesn't
 * exist, which the shared html helper turns into a 404. What users have written goes through
 * escapeHtml on its way into a body, because page takes the body as markup. The picture routes ask
 * for a session's token where a user's card is drawn.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { drawArticle, findArticle } from './articles'
import { picturesOf } from './items'
import { defaultAvatar } from './pictures'
import { drawCard } from './qrCard'
import type { Service, User } from './service'

/**
 * The heading comes first, and any number of paragraphs follow.
 */
type Section = [title: string, ...paragraphs: string[]]

/**
 * Each key is also the name in the address: help_jx_qiye is served at /ruv/help_jx_qiye.php. The
 * section texts go into the page unescaped, so a literal < or & has to be written as an entity
 * here.
 */
const HELP: Record<string, { title: string; sections: Section[] }> = {
  help_ruv_fwxy_: {
    title: '用户服务协议',
    sections: [
      ['一、账号', '您用手机号注册账号，并对账号下发布的内容负责。请妥善保管密码，不要转借他人。'],
      ['二、发布内容', '请只发布您有权使用的图片和文字。违法、侵权或虚假的内容会被删除。'],
      ['三、转发', '商家发布的内容可以由关注者转发。转发的图片带有转发者的编号。'],
      ['四、个人信息', '我们只为提供服务而保存您的资料，不会出售给他人。'],
    ],
  },
  help_jx_bangzhu: {
    title: '使用帮助',
    sections: [
      [
        '怎样转发？',
        '在“关注”里找到款式，点“转发”，等图片准备好，再点“下载图文”或“转发朋友圈”。文字已经复制好，长按就能粘贴。',
      ],
      ['怎样发布商品？', '在“我的店铺”里再点一次底部中间的加号，选择商品、动态或推文。'],
      ['怎样关注商家？', '点左上角的找商家，输入对方的手机号或禾栈号，也可以扫对方的二维码。'],
    ],
  },
  help_jx_xinshou: {
    title: '新手入门',
    sections: [
      ['第一步 关注商家', '关注以后，商家的新款会出现在“关注”里。有的商家需要审核，请稍等。'],
      ['第二步 转发', '挑一件喜欢的，点“转发”。图片和文字会一起准备好。'],
      ['第三步 开自己的店', '点“上架”，就能把商家的款式放进自己的店铺，改成自己的价格。'],
    ],
  },
  help_jx_qiye: {
    title: '企业版',
    sections: [
      ['适合谁？', '有多名店员、每天上新较多的商家。发布数量更多，店员可以共用一个店铺。'],
      ['怎样开通？', '请联系客服。'],
    ],
  },
}

/**
 * Signs become numeric references, such as &#60; for <, and quotes are included so that the text
 * fits in attributes. Line breaks are replaced last, or the signs of their own tags would be
 * escaped too.
 */
const escapeHtml = (text: string) =>
  text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`).replaceAll('\n', '<br>')

/** `body` is markup. */
export const page = (title: string, body: string) => `<!doctype html>
<html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width,initial-scale=1">
<title>${escapeHtml(title)}</title>
<style>
body{margin:0 auto;max-width:640px;padding:20px 18px 40px;color:#1c1c1f;background:#fff;font:16px/1.7 -apple-system,'PingFang SC','Noto Sans CJK SC',sans-serif}
h1{font-size:22px;margin:0 0 12px}h2{font-size:17px;margin:24px 0 4px}p{margin:0 0 8px;color:#45454c}
.goods{display:grid;grid-template-columns:1fr 1fr;gap:12px;margin-top:20px}.goods img,article img{display:block;width:100%;border-radius:8px}
.goods img{aspect-ratio:1;object-fit:cover}.goods b{color:#e5432e}.goods div{font-size:14px;line-height:1.5}
.name{display:-webkit-box;overflow:hidden;-webkit-line-clamp:2;-webkit-box-orient:vertical}
.code{font:600 28px/1.4 ui-monospace,monospace;letter-spacing:.08em;color:#1c1c1f;user-select:all}
.join{display:block;padding:12px;border-radius:12px;color:#fff;background:#e5432e;text-align:center;text-decoration:none}
</style>${body}</html>`

/** Users pass these on. The client shows them as well, in a frame, and may have been opened at another address. */
const PASSED_ON = ['shop', 'invitation', 'article']

type Query = Record<string, string | undefined>
/**
 * Only a cast: a parameter may be missing, so handlers need a default or a check.
 */
const queryOf = (request: FastifyRequest) => request.query as Query

export function servePages(app: FastifyInstance, service: Service) {
  const { store } = service
  // Registers one page. Whatever make returns as undefined becomes the 404 page, so makers needn't
  // deal with replies.
  const html = (path: string, make: (query: Query) => string | undefined) =>
    app.get(`/ruv/${path}.php`, async (request, reply) => {
      const body = make(queryOf(request))
      // Set before the outcome matters, so a passed-on link that has expired can show its 404 page
      // in a frame too.
      if (PASSED_ON.includes(path)) reply.header('content-security-policy', 'frame-ancestors *')
      return reply
        .code(body ? 200 : 404)
        .type('text/html; charset=utf-8')
        .send(body ?? page('没有找到', '<h1>没有找到这个页面</h1><p>链接可能已经失效。</p>'))
    })

  for (const [path, { title, sections }] of Object.entries(HELP)) {
    // Built once per help page; a request only wraps the finished text.
    const body = sections.map(
      ([heading, ...texts]) => `<h2>${heading}</h2>${texts.map((text) => `<p>${text}</p>`).join('')}`,
    )
    html(path, () => page(title, `<h1>${title}</h1>${body.join('')}`))
  }

  // The 40 items refreshed last, without the deleted ones, as a grid for the shop and the
  // invitation.
  function goodsOf(user: User) {
    const items = store.all<{ id: number; name: string; description: string; price: string }>(
      "select * from items where user_id = ? and deleted = 0 and kind = '1' order by refreshed_at desc limit 40",
      user.id,
    )
    const goods = items.map(({ id, name, description, price }) => {
      // The first picture stands for the item; without one the tile has only text.
      const file = picturesOf(service, id)[0]?.file
      const picture = file ? `<img loading="lazy" alt="" src="/ruv/file/${file}?imageView2/1/w/480/h/480">` : ''
      // An empty price stays empty, so no lone ¥ is shown.
      const cost = price && `<b>¥${escapeHtml(price)}</b>`
      return `<div>${picture}<span class="name">${escapeHtml(name || description)}</span>${cost}</div>`
    })
    return `<div class="goods">${goods.join('')}</div>`
  }

  // Hands a missing user on as undefined, which html answers with 404.
  const shopPage = (user: User | undefined) =>
    user &&
    page(user.nickname, `<h1>${escapeHtml(user.nickname)}</h1><p>${escapeHtml(user.introduction)}</p>${goodsOf(user)}`)

  // Here sf is a session id and leads to the shop of whoever is logged in, while the shop page
  // below takes an invitation code that may be passed around. Hence this page isn't in PASSED_ON.
  html('help_ruv_dp', ({ sf = '' }) =>
    shopPage(store.get('select users.* from sessions join users on users.id = user_id where session_id = ?', sf)),
  )
  const byCode = (code = '') => service.findUser('invitation_code', code)
  html('shop', ({ code }) => shopPage(byCode(code)))
  html('invitation', ({ code }) => {
    const user = byCode(code)
    if (!user) return undefined
    const title = `${user.nickname}邀请您一起来开店`
    // The title goes in raw, since page escapes it itself; the heading in the body has to be
    // escaped by hand.
    return page(
      title,
      `<h1>${escapeHtml(title)}</h1><p>关注以后，每天的新款都会出现在您的手机上，图片和文案一键转发。</p>
      <p>注册时填写邀请码：</p><p class="code">${user.invitation_code}</p>
      <a class="join" target="_blank" href="/">打开禾栈助手</a>${goodsOf(user)}`,
    )
  })

  html('article', ({ id = '' }) => {
    const article = findArticle(service, Number(id))
    if (!article) return undefined
    // A part may have a text, a picture or both; the text comes first.
    const body = article.parts.map(
      ({ text, file }) =>
        `${text ? `<p>${escapeHtml(text)}</p>` : ''}${file ? `<img alt="" src="/ruv/file/${file}?imageView2/3/w/1080/h/1080">` : ''}`,
    )
    return page(article.name, `<article><h1>${escapeHtml(article.name)}</h1>${body.join('')}</article>`)
  })

  /** With the user's face in the middle, or the first picture of an item. */
  async function cardOf(token = '', item = 0) {
    const user = service.userOf(token)
    if (!user) return undefined
    // Item 0, or an item without pictures, leaves the user's face. If that file can't be read
    // either, the default avatar takes its place, so a valid token gets a card in any case.
    const picture = picturesOf(service, item)[0]?.file ?? user.avatar
    return drawCard(user.follow_key, (await service.pictures.read(picture)) ?? (await defaultAvatar()))
  }

  // A user's card: what a scan reads is sent back to follow that user.
  app.get('/ruv/at_qrcode.php', async (request, reply) => {
    const { user_token, sp_id } = queryOf(request)
    // A missing or unreadable sp_id becomes NaN and then 0, which stands for no item.
    const card = await cardOf(user_token, Number(sp_id) || 0)
    if (!card) return reply.code(403).send({ code: '9991', msg: '登录已失效，请重新登录' })
    // The card belongs to a token and shows a picture that may change under the same address, so
    // no cache may keep it.
    return reply.type('image/png').header('cache-control', 'no-store').send(card)
  })

  app.get('/ruv/ruv_at_qrcode_20180724.php', async (request, reply) => {
    const { sp_id, dai_erweima, user_token } = queryOf(request)
    const article = findArticle(service, Number(sp_id))
    if (!article) return reply.code(404).send({ code: '0001', msg: '没有找到这篇推文' })
    // Here sp_id is an article's id, so it isn't handed to cardOf, which would look for an item
    // with that number. The card shows the user's face.
    const card = dai_erweima === 'yes' ? await cardOf(user_token) : undefined
    // Without this check an expired login would get the article's picture with the code silently
    // left out.
    if (dai_erweima === 'yes' && !card) return reply.code(403).send({ code: '9991', msg: '登录已失效，请重新登录' })
    const picture = await drawArticle(service, article, card)
    if (!picture) return reply.code(500).send({ code: '0001', msg: '服务器没有中文字体，不能生成图片' })
    return reply.type('image/jpeg').header('cache-control', 'no-store').send(picture)
  })
}
