import { cp } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { createApp, createFront } from '../service/app'
import { expect, test as base } from './fixtures'

/** A client that stands in front of another server, whose pictures lie on a third. Neither lets other pages read anything. */
const test = base.extend({
  server: async ({}, use, info) => {
    let behind = ''
    const pictures = createServer(async ({ url }, response) => {
      const answer = await fetch(behind + url)
      response.setHeader('content-type', answer.headers.get('content-type')!)
      response.end(await answer.bytes())
    })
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

test('in front of another server, with its pictures on a third, an item goes on with all nine', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  let saved = 0
  page.on('download', () => saved++)
  await page.locator('#defaultTab').tap()
  const ninth = page.getByRole('button', { name: '图片 9', exact: true })
  await page.locator('article').filter({ has: ninth }).first().getByRole('button', { name: '转发' }).tap()
  await page.getByRole('button', { name: '下载图文' }).tap()
  await expect(page.getByText('图片已存相册')).toBeVisible({ timeout: 30_000 })
  await expect.poll(() => saved).toBe(9)
})
