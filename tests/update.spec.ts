import { expect, test } from '@playwright/test'
import { execFileSync } from 'node:child_process'
import { cp } from 'node:fs/promises'
import { createApp } from '../service/app'

test.use({ serviceWorkers: 'allow' })

test('a running client keeps its pages when the server gets a new one; that comes with the next start', async ({
  context,
  page,
}, info) => {
  test.setTimeout(90_000)
  const dataDir = info.outputPath('data')
  await cp(process.env.SEED!, dataDir, { recursive: true })
  const first = await createApp({ dataDir, clientDir: 'build/client' })
  const address = await first.listen({ port: 0, host: '127.0.0.1' })
  await page.goto(address)
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  await first.close()

  // Another setting gives other files.
  const clientDir = info.outputPath('client')
  execFileSync(
    process.execPath,
    ['node_modules/vite/bin/vite.js', 'build', '--outDir', clientDir, '--logLevel', 'error'],
    {
      env: { ...process.env, VITE_SERVER_BASE: address },
    },
  )
  const second = await createApp({ dataDir, clientDir })
  await second.listen({ port: Number(new URL(address).port), host: '127.0.0.1' })
  await page.evaluate(async () => {
    const registration = (await navigator.serviceWorker.getRegistration())!
    await registration.update()
    while (registration.installing) await new Promise((resolve) => setTimeout(resolve, 100))
  })

  // Kept there or not, the browser's own cache is no help to rely on.
  await (await context.newCDPSession(page)).send('Network.clearBrowserCache')
  await page.getByRole('button', { name: '注册账号' }).tap()
  await expect(page.getByRole('heading', { name: '注册' })).toBeVisible()

  const script = page.locator('script[type=module]')
  const old = await script.getAttribute('src')
  await page.close()
  const next = await context.newPage()
  await next.goto(address)
  await expect(next.locator('script[type=module]')).not.toHaveAttribute('src', old!)
  await second.close()
})
