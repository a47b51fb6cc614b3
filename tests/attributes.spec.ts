import { expect, loseAnswer, onCommand, test } from './fixtures'
import { bringKeyboard, openKeyboard } from './keyboard'
import { openPage } from './openPage'

test('a label on its way shows that, and can’t be added twice; a number is a name, too', async ({ page, signIn }) => {
  await bringKeyboard(page)
  await signIn('xinshou')
  const json = { code: '918', msg: '', c: 2, wdlb0: { fenlei_id: 1, fenlei_name: 2026 }, wdlb1: { fenlei_id: 2 } }
  await onCommand(page, 'getUserLeiBie', (route) => route.fulfill({ json }))
  let answer = () => {}
  await onCommand(page, 'newLeiBie', async (route) => {
    await new Promise<void>((resolve) => (answer = resolve))
    await route.fallback()
  })
  const labels = await openPage(page, 'sp_leibie_user', 'sp_user_fenlei_show', { chosen: [] })
  await expect(labels.getByRole('checkbox', { name: '2026' })).toBeVisible()
  const add = labels.getByRole('button').last()
  await add.tap()
  const question = page.getByRole('alertdialog')
  await question.getByRole('textbox').fill('春款')
  const save = question.getByRole('button', { name: '确定' })
  await openKeyboard(page, { height: 480 })
  await expect.poll(async () => (await save.boundingBox())!.y).toBeLessThan(430)
  await save.tap()
  await expect(add).toBeDisabled()
  await expect(labels.getByRole('status', { name: '正在保存' })).toBeVisible()
  answer()
  await expect(labels.getByRole('checkbox', { name: '春款' })).toBeVisible()
  await expect(add).toBeEnabled()
})

test('a label and a specification whose answers were lost are there, and nobody adds them again', async ({
  signIn,
}) => {
  const page = await signIn('xinshou')
  for (const [dt, open] of [
    ['newLeiBie', () => openPage(page, 'sp_leibie_user', 'sp_user_fenlei_show', { chosen: [] })],
    ['newGuiGe', () => openPage(page, 'tab-wode-guige', 'sp_user_guige_show', {})],
  ] as const) {
    await onCommand(page, dt, loseAnswer)
    const screen = await open()
    await screen.getByRole('button', { name: /^新增/ }).tap()
    await page.getByRole('alertdialog').getByRole('textbox').fill('春款')
    await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).tap()
    await expect(page.getByText('网络连接故障')).toBeVisible()
    await expect(screen.getByText('春款')).toBeVisible()
    await page.goBack()
  }
})

test('the service’s tags of an item are saved with it, and ticked the next time', async ({ signIn }) => {
  const page = await signIn('yipin')
  const card = page.locator('[data-screen=tab-dianpu] article').first()
  const editor = page.locator('[data-screen=fabu_shangpinD]')
  const tags = page.locator('[data-screen=SP_WA_TAG]')
  for (const isSaved of [false, true]) {
    await card.getByRole('button', { name: '更多' }).tap()
    await page.getByRole('button', { name: '编辑图文' }).tap()
    await editor.getByText('系统标签').tap()
    const tag = tags.getByRole('checkbox').nth(1)
    await expect(tag).toBeChecked({ checked: isSaved })
    await tag.check()
    await tags.getByRole('button', { name: '确定' }).tap()
    // A quick second tap in one place would count for nothing.
    await editor.getByRole('button', { name: '保存' }).press('Enter')
    await expect(editor).toHaveCount(0)
  }
})
