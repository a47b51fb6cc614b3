/*
 * Checks what reaches the phone's share sheet when older scripts share pictures or text. Dialogs,
 * files and the hand-over are mocked, so each test reads the requests from the recorded calls of
 * `handOver`. Mocks and stubbed globals are reset before each test, which keeps the iPhone's user
 * agent out of the others.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import * as a_js from '@/a_js'
import { alert, showAlert1 } from '@/platform/dialogs'
import { handOver } from '@/platform/share'

vi.mock('@/platform/dialogs')
// Only "/qr.jpg" exists. Any other path reads as undefined, which is how the code recognises a
// missing picture.
vi.mock('@/platform/files', () => ({ files: { read: async (path: string) => (path === '/qr.jpg' ? {} : undefined) } }))
vi.mock('@/platform/share', () => ({ handOver: vi.fn(async () => 'shared') }))

const asked = () => vi.mocked(handOver).mock.calls
beforeEach(() => {
  vi.clearAllMocks()
  vi.unstubAllGlobals()
})

test('a picture goes to the chosen app, straight to the timeline, or makes way for the text when it is not there', async () => {
  await a_js.shareSystem({ picu: 'file:///qr.jpg' })
  await a_js.shareSystem({ picu: '/qr.jpg', shareTo: 'pyq', content: '连衣裙' })
  await a_js.shareSystem({ picu: '/gone.jpg', title: '题', content: '文' })
  // The timeline without a picture ends in a message, so four calls make only three requests.
  await a_js.shareSystem({ shareTo: 'pyq', content: '文' })

  const stream = { 'android.intent.extra.STREAM': ['/qr.jpg'] }
  expect(asked().map(([request]) => request)).toMatchObject([
    { action: 'android.intent.action.SEND', type: 'image/*', chooser: '系统分享', extras: stream },
    {
      action: 'android.intent.action.SEND_MULTIPLE',
      component: { package: 'com.tencent.mm', className: 'com.tencent.mm.ui.tools.ShareToTimeLineUI' },
      extras: { Kdescription: '连衣裙', ...stream },
    },
    { type: 'text/plain', extras: { 'android.intent.extra.SUBJECT': '题', 'android.intent.extra.TEXT': '文' } },
  ])
  expect(showAlert1).toHaveBeenCalledWith('图片未准备好,请重新尝试')
})

test('an iPhone gets its own picture share, never the Android one', async () => {
  vi.stubGlobal('navigator', { userAgent: 'iPhone' })
  await a_js.shareSystem({ picu: '/qr.jpg' })
  expect(alert).toHaveBeenCalledWith('此平台暂不支持系统分享功能!')
  expect(asked()).toEqual([])

  await a_js.sharePicToPyq_by_system({ absolute_image_path_1: '/qr.jpg' })
  // One picture still fills nine slots, the rest being empty strings, and the request carries the
  // nine twice in one list.
  const slots = ['/qr.jpg', '', '', '', '', '', '', '', '']
  expect(asked()[0]?.[0]).toMatchObject({ arguments: [[...slots, ...slots]] })
})

test('an item name for the shop platform', () => {
  expect(a_js.replace_str_before_to_weidian('a \r\n b\t1.5 "x\\y" 100%')).toBe(
    'a\u3000\u3000b\t1．5\u3000＂x＼y＂\u3000100％',
  )
})
