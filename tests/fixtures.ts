import { expect, type Locator, type Page, type Request, type Route, test as base } from '@playwright/test'
import { cp, mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createApp } from '../service/app'

export { expect }

/** What `createApp` counts as the right SMS code here. */
export const SMS_CODE = '246810'

export const PHONES = {
  yipin: '13800000001',
  nanhu: '13800000002',
  zhuanzhuan: '13800000003',
  xinshou: '13800000004',
} as const

const PICTURE = Buffer.from('R0lGODlhAQABAIAAAMLCwgAAACH5BAAAAAAALAAAAAABAAEAAAICRAEAOw==', 'base64')

/** The server's own pictures are drawn when they are first asked for: nothing that most tests should wait for. */
export const standInForPictures = (page: Page) =>
  page.route('**/ruv/file/**', (route) => route.fulfill({ contentType: 'image/gif', body: PICTURE }))

/** What a request tells the server; `dt` names the command. */
export const fieldsOf = (request: Request) => new URLSearchParams(request.postData() ?? '')

/** Counts how often the page sends that command from now on. */
export function countSent(page: Page, dt: string) {
  let sent = 0
  page.on('request', (request) => (sent += Number(fieldsOf(request).get('dt') === dt)))
  return () => sent
}

/** Hands the requests of one command to `handle`, the first `times` of them; the others go on. */
export const onCommand = (
  page: Page,
  dt: string,
  handle: (route: Route, fields: URLSearchParams) => unknown,
  times = Infinity,
) =>
  page.route('**/ruv/*.php', (route) => {
    const fields = fieldsOf(route.request())
    return fields.get('dt') === dt && times-- > 0 ? handle(route, fields) : route.fallback()
  })

/** The server does what it was asked, and its answer is lost. */
export async function loseAnswer(route: Route) {
  await route.fetch()
  await route.abort()
}

/** What awaits `opened` goes on once the test calls `open`. */
export function gate() {
  let open = () => {}
  const opened = new Promise<void>((resolve) => (open = resolve))
  return { open, opened }
}

/** Holds up the requests of one command, or those that are meant, until the returned function is called. */
export async function holdUp(page: Page, dt: string, isMeant = (_fields: URLSearchParams) => true) {
  const { open, opened } = gate()
  await onCommand(page, dt, async (route, fields) => {
    if (isMeant(fields)) await opened
    // Whoever has asked may be gone.
    await route.fallback().catch(() => {})
  })
  return open
}

/** Asks the server in the name of whoever is signed in there. */
export async function ask(page: Page, script: string, fields: Record<string, string | number>) {
  const session = await page.evaluate(() => ({ userId: localStorage.userId, userToken: localStorage.userToken }))
  return (await page.request.post(`/ruv/${script}.php`, { form: { ...session, ...fields } })).json()
}

/** Signs in at the login screen that is open. */
export async function logIn(page: Page, who: keyof typeof PHONES) {
  await page.locator('#account').fill(PHONES[who])
  await page.locator('#password').fill('demo123')
  await page.locator('#login').tap()
  await expect(page.locator('#login')).toHaveCount(0)
}

/** Sees a notice come and go, without its two seconds: the page's time is the test's, since `page.clock.install()`. */
export async function readNotice(notice: Locator) {
  await expect(notice).toBeVisible()
  await notice.page().clock.runFor(2000)
  await expect(notice).toBeHidden()
}

interface Fixtures {
  /** Address of a local server with fresh demo data, of this test alone. */
  server: string
  /** Opens the client signed in as that demo user, on the shop tab; on another phone where one is given. */
  signIn: (who: keyof typeof PHONES, phone?: Page) => Promise<Page>
}

export const test = base.extend<Fixtures>({
  server: async ({}, use) => {
    const dataDir = await mkdtemp(join(tmpdir(), 'hezhan-test-'))
    await cp(process.env.SEED!, dataDir, { recursive: true })
    const app = await createApp({ dataDir, clientDir: 'build/client', smsCode: SMS_CODE })
    await use(await app.listen({ port: 0, host: '127.0.0.1' }))
    await app.close()
    await rm(dataDir, { recursive: true, force: true, maxRetries: 5 })
  },

  baseURL: async ({ server }, use) => use(server),

  page: async ({ page }, use) => {
    await use(page)
    // An answer that a test makes up may still be on its way.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
  },

  signIn: async ({ page, server }, use) => {
    await use(async (who, phone = page) => {
      const reply = await phone.request.post(`${server}/ruv/at_0217.php`, {
        form: {
          userMobile: PHONES[who],
          userPwd: 'demo123',
          login_os: 'android',
          login_ver: '1.8.8',
          dt: 'dtUserLogin_0329',
        },
      })
      const session = await reply.json()
      await phone.addInitScript((record) => {
        if (localStorage.getItem('userToken')) return
        for (const [key, value] of Object.entries(record)) localStorage.setItem(key, String(value))
      }, session)
      await phone.goto('/')
      await expect(phone.getByRole('heading', { name: '我的店铺' })).toBeVisible()
      return phone
    })
  },
})
