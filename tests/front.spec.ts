/*
 * Runs the client where page, data and pictures come from different addresses. The `server`
 * fixture starts the picture host first, because the app needs its address as the public one, then
 * the app on a fresh copy of the seed data, and last the front, whose address the tests get. The
 * second test puts https before that chain by means of routes.
 */
import { cp } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { createApp, createFront } from '../service/app'
import { expect, logIn, test as base } from './fixtures'

/**
 * A client that stands in front of another server, whose pictures lie on a third. Neither lets other pages read anything,
 * and the third gives nothing to a page that names another site.
 */
const test = base.extend({
  server: async ({}, use, info) => {
    // Filled in once the app listens. App and picture host need each other's address, so the
    // handler reads this one only when a request comes.
    let behind = ''
    const pictures = createServer(async ({ url, headers: { referer } }, response) => {
      if (referer && new URL(referer).host !== host) return response.writeHead(403).end()
      const answer = await fetch(behind + url)
      // Only these two headers are handed on. With none that allows other origins, scripts of
      // other pages can't read the answer.
      for (const name of ['content-type', 'content-security-policy'])
        response.setHeader(name, answer.headers.get(name) ?? '')
      response.end(await answer.bytes())
    })
    // Port 0 lets the system pick a free one, which is known only after listening has begun.
    await new Promise<void>((listening) => pictures.listen(0, '127.0.0.1', listening))
    const host = `127.0.0.1:${(pictures.address() as AddressInfo).port}`

    const dataDir = info.outputPath('data')
    await cp(process.env.SEED!, dataDir, { recursive: true })
    const app = await createApp({ dataDir, publicUrl: `http://${host}` })
    behind = await app.listen({ port: 0, host: '127.0.0.1' })
    const front = await createFront(`${behind}/`, { clientDir: 'build/client', files: [host] })
    await use(await front.listen({ port: 0, host: '127.0.0.1' }))
    await front.close()
    await app.close()
    pictures.close()
  },
})

test('in front of another server, whose pictures and links lead to a third, an item goes on with all nine', async ({
  signIn,
}) => {
  const page = await signIn('zhuanzhuan')
  await page.getByRole('button', { name: '邀请关注' }).tap()
  await expect(page.frameLocator('iframe').getByText('邀请您一起来开店').first()).toBeVisible()
  await page.goBack()

  let saved = 0
  page.on('download', () => saved++)
  await page.locator('#defaultTab').tap()
  const ninth = page.getByRole('button', { name: '图片 9', exact: true })
  await page.locator('article').filter({ has: ninth }).first().getByRole('button', { name: '转发' }).tap()
  await page.getByRole('button', { name: '下载图文' }).tap()
  await expect(page.getByText('图片已存相册')).toBeVisible({ timeout: 30_000 })
  await expect.poll(() => saved).toBe(9)
})

test('a client on https shows pictures of a host that has only http, and pages that were named with http', async ({
  page,
  server,
}) => {
  // To a browser, this machine's own addresses are as good as https.
  await page.route('http*://pictures.test*/**', (route) =>
    route.request().resourceType() === 'image'
      ? route.abort()
      : route.fulfill({ contentType: 'text/html', body: 'invitation' }),
  )
  await page.route('https://shop.test/**', async (route) => {
    const headers = await route.request().allHeaders()
    delete headers.origin
    const asked = route.request().url().replace('https://shop.test', server)
    const response = await route.fetch({ url: asked.replace('pictures.test', '127.0.0.1'), headers })
    const isRecord = response.headers()['content-type']?.includes('json')
    // Only JSON is rewritten. Where `body` is undefined, the answer goes out with its own.
    const body = isRecord ? (await response.text()).replaceAll('http://127.0.0.1', 'http://pictures.test') : undefined
    await route.fulfill({ response, body })
  })
  await page.goto('https://shop.test/')
  await logIn(page, 'zhuanzhuan')
  await page.locator('#defaultTab').tap()
  const picture = page.getByRole('button', { name: '图片 1', exact: true }).first()
  const isShown = (image: HTMLImageElement) => image.naturalWidth > 0
  // Images asked of pictures.test directly are cut off, so a width above zero proves that the
  // picture came through the shop's own address.
  await expect.poll(() => picture.locator('img').evaluate(isShown)).toBe(true)
  await picture.tap()
  await expect.poll(() => page.locator('.viewer-large').first().evaluate(isShown)).toBe(true)
  await page.goBack()

  await page.locator('#tabDianpu').tap()
  await page.getByRole('button', { name: '邀请关注' }).tap()
  // Browsers block an http frame in an https page, so this text shows only if the client has
  // turned the link into https.
  await expect(page.frameLocator('iframe').getByText('invitation')).toBeVisible()
})
