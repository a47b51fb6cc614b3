import type { Page } from '@playwright/test'
import sharp from 'sharp'
import { expect, standInForPictures, test } from './fixtures'

const screenOf = (page: Page, id: string) => page.locator(`[data-screen=${id}]`)

async function openMine(page: Page) {
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await expect(page.locator('#nk1')).not.toBeEmpty()
  return screenOf(page, 'tab-wode')
}

async function openProfile(page: Page) {
  await (await openMine(page)).locator('#toMe').tap()
  const profile = screenOf(page, 'meX')
  await expect(profile.getByRole('button', { name: /注册时手机 138/ })).toBeVisible()
  return profile
}

/** Answers one command in the server's place, as often as `times`. */
async function answer(page: Page, dt: string, reply: object, times = Infinity) {
  await page.route('**/ruv/*.php', (route) => {
    const isMeant = new URLSearchParams(route.request().postData() ?? '').get('dt') === dt && times-- > 0
    return isMeant ? route.fulfill({ json: reply }) : route.fallback()
  })
}

test('every field of the profile can be changed, one by one, and is there after a restart', async ({ signIn }) => {
  const page = await signIn('xinshou')
  await standInForPictures(page)
  const profile = await openProfile(page)
  const editor = screenOf(page, 'meUpdate')
  const changes = {
    昵称: '春天的店',
    店铺简介: '每天上新 <b>包邮</b>',
    收货地址: '文三路 8 号',
    客服微信: 'spring_shop',
    客服QQ: '123456',
    客服电话: '0571-88888888',
  }
  for (const [label, text] of Object.entries(changes)) {
    await profile.getByRole('button', { name: label }).tap()
    await editor.getByRole('textbox').fill(text)
    await editor.getByRole('button', { name: '保存' }).tap()
    await expect(editor).toHaveCount(0)
  }

  await profile.getByRole('button', { name: '禾栈号' }).tap()
  const handle = screenOf(page, 'user_morvel_name')
  for (const [typed, answered] of [
    ['abc', '禾栈号由4 - 30个字母/数字/下划线组成'],
    ['春天的店', '禾栈号由字母/数字/下划线组成'],
    ['yipin', '这个禾栈号已经有人使用'],
    [' spring_8 ', '禾栈号已设置'],
  ] as const) {
    await handle.getByRole('textbox').fill(typed)
    await handle.getByRole('button', { name: '保存' }).tap()
    await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
    await expect(page.getByText(answered, { exact: true })).toBeVisible()
  }
  await expect(handle).toHaveCount(0)

  for (const label of ['主营类目', '所在省市地区']) {
    await profile.getByRole('button', { name: label }).tap()
    await page.getByRole('dialog').getByRole('button', { name: '确认' }).tap()
  }
  await expect(page.getByText('省市地区设置成功')).toBeVisible()

  const all = { ...changes, 禾栈号: 'spring_8', 主营类目: '服饰鞋包', 所在省市地区: '北京市' }
  for (const [label, text] of Object.entries(all)) {
    await expect(profile.getByRole('button', { name: label })).toContainText(text)
  }
  await page.reload()
  const mine = await openMine(page)
  await expect(mine.locator('#toMe')).toContainText('春天的店')
  await expect(mine.locator('#toMe')).toContainText('禾栈号: spring_8')
  await mine.locator('#toMe').tap()
  for (const [label, text] of Object.entries(all)) {
    await expect(profile.getByRole('button', { name: label })).toContainText(text)
  }
})

test('a refused change stays as typed and on no other screen; a second tap saves once', async ({ signIn }) => {
  const page = await signIn('zhuanzhuan')
  await standInForPictures(page)
  const profile = await openProfile(page)
  await answer(page, 'updateUserInfo_1214', { code: '9991', msg: '登录已失效，请重新登录' }, 1)
  await profile.getByRole('button', { name: '昵称' }).tap()
  const editor = screenOf(page, 'meUpdate')
  await expect(editor.getByRole('textbox')).toHaveValue('转转小店')
  await editor.getByRole('textbox').fill('新名字')
  await editor.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('登录已失效，请重新登录')).toBeVisible()
  await expect(editor.getByRole('textbox')).toHaveValue('新名字')
  await page.goBack()
  await expect(profile.getByRole('button', { name: '昵称' })).toContainText('转转小店')

  // The editor of another field brings back nothing that was typed before.
  await profile.getByRole('button', { name: '客服QQ' }).tap()
  await editor.getByRole('textbox').fill('10086')
  const saves: string[] = []
  page.on('request', (request) => void (request.postData()?.includes('updateUserInfo') && saves.push(request.url())))
  await editor.getByRole('button', { name: '保存' }).dblclick()
  await expect(profile.getByRole('button', { name: '客服QQ' })).toContainText('10086')
  await expect(profile.getByRole('button', { name: '昵称' })).toContainText('转转小店')
  expect(saves).toHaveLength(1)
})

test('a new avatar is made smaller, stored, and seen on the mine tab', async ({ signIn }) => {
  const page = await signIn('xinshou')
  const profile = await openProfile(page)
  const avatar = () => page.locator('#userTx').getAttribute('src')
  const before = await avatar()
  const chooser = page.waitForEvent('filechooser')
  await profile.getByRole('button', { name: '店铺LOGO' }).tap()
  await page.getByRole('button', { name: '从相册中选择' }).tap()
  const photo = sharp({ create: { width: 2400, height: 1200, channels: 3, background: '#2a8' } })
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: await photo.png().toBuffer() })
  await expect(page.getByText('更新成功')).toBeVisible()
  await expect.poll(avatar).not.toBe(before)
  const stored = await sharp(await (await page.request.get((await avatar())!)).body()).metadata()
  expect(stored).toMatchObject({ format: 'jpeg', width: 1200, height: 600 })
})
