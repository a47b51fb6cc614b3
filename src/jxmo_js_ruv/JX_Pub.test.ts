/*
 * Checks what follows a payment through the plugin: the messages fired to other screens, the words
 * shown and whether the paying screen goes back. `pay` is mocked with each answer, while the
 * payment code and `screens` stay real; a spy on `fire` records the messages.
 */
import { expect, test, vi } from 'vitest'
import { showAlert1 } from '@/platform/dialogs'
import { screensInFront } from '@/platform/front'
import { type Screen, screens } from '@/platform/screens'
import { pay } from '@/server/payment'
import { fn_pub_call_plugin_pay } from './JX_Pub'

vi.mock('@/legacy/elements')
vi.mock('@/platform/dialogs')
vi.mock('@/platform/front')
vi.mock('@/server/payment')
vi.mock('@/platform/share')

const hearers = { refresh_webview_id: 'tab-wode', pay_btn_webview_id: 'shengji' }
const PAID = ['tab-wode refresh____afterpay', 'shengji refresh__success__afterpay_btn']
const UNPAID = ['tab-wode refresh__fail__afterpay', 'shengji refresh__fail__afterpay_btn']

// On Android any answer leaves the screen, even a cancelled payment; on iPhone only a paid one
// without hearers does. An answer without words of its own, such as 'unheard of', falls back to
// the unpaid text.
test.each([
  ['Android', 'success', hearers, '支付成功', PAID, 'left'],
  ['Android', 'cancel', hearers, '支付已取消', UNPAID, 'left'],
  ['Android', 'invalid', undefined, '未安装支付APP', [], 'left'],
  ['Android', 'unheard of', hearers, '支付失败', UNPAID, 'left'],
  ['Android', undefined, hearers, '支付失败', [], 'open'],
  ['iPhone', 'success', hearers, '支付成功', PAID, 'open'],
  ['iPhone', 'success', undefined, '支付成功', [], 'left'],
  ['iPhone', 'cancel', hearers, '支付失败', UNPAID, 'open'],
  ['iPhone', undefined, hearers, '支付失败，请重新试一下', [], 'open'],
])('%s, the payment app says %s: who is told, and what becomes of the screen', async (...row) => {
  const [userAgent, answer, told, words, heard, becomes] = row
  vi.stubGlobal('navigator', { userAgent })
  // An undefined answer becomes a rejection, which tells no hearer and leaves the screen open.
  vi.mocked(pay).mockImplementation(async () => answer ?? Promise.reject(new Error('no answer')))
  const fire = vi.spyOn(screens, 'fire').mockClear()
  const back = vi.fn()
  vi.mocked(screensInFront).mockReturnValue([{ back } as unknown as Screen])

  await fn_pub_call_plugin_pay('pay', '{}', 'wx', told)
  expect(fire.mock.calls.slice(1).map(([id, { dt }]) => `${id} ${dt}`)).toEqual(heard)
  expect(showAlert1).toHaveBeenLastCalledWith(words)
  expect(back).toHaveBeenCalledTimes(becomes === 'left' ? 1 : 0)
})

test('whoever pays from a tab stays in the client', async () => {
  vi.stubGlobal('navigator', { userAgent: 'Android' })
  vi.mocked(pay).mockResolvedValue('success')
  const back = vi.spyOn(screens.create({ id: 'index1', page: 'index1' }), 'back')
  // The launch screen is in front here, so the step back that a paid Android payment otherwise
  // takes must not happen.
  vi.mocked(screensInFront).mockReturnValue([screens.launch!])
  await fn_pub_call_plugin_pay('pay', '{}', 'wx')
  expect(back).not.toHaveBeenCalled()
})
