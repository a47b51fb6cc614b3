/*
 * Checks the way from share parameters to an outgoing message: `subjectOf` picks link and texts,
 * `pictureOf` settles the picture, and `messageOf` joins both for a scene. Dialogs and the picture
 * cache are mocked, so nothing is downloaded or shown. The clock stands still because an
 * invitation's link carries the current time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fetchOnce } from '@/pictures/cache'
import { showAlert1 } from '@/platform/dialogs'
import { store } from '@/platform/store'
import { messageOf, pictureOf, subjectOf } from './shareSubject'

vi.mock('@/platform/dialogs')
vi.mock('@/pictures/cache', () => ({
  fetchOnce: vi.fn(async () => ({})),
  cachePath: (address: string) => `cached ${address}`,
}))

beforeEach(() => {
  vi.useFakeTimers({ now: 1_700_000_000_000 })
  // Forgets recorded calls but keeps implementations, so a rejection set in one test would last
  // into tests added after it.
  vi.clearAllMocks()
})
afterEach(() => vi.useRealTimers())

test('an invitation is a link with its own title for friends, and one title of both texts for the timeline', () => {
  // The content is left unencoded on purpose: "% o" is no valid escape, so decoding throws and the
  // raw text comes back.
  const subject = subjectOf({
    share_what: 'share_yaoqing',
    yqs_url: 'http://shop/i?u=3',
    msg_title: encodeURIComponent('转转的店 100%'),
    msg_content: '全场 50% off',
  })
  const href = 'http://shop/i?u=3&tt=1700000000000'
  const shown = { thumbs: ['p'], pictures: ['p'], content: '全场 50% off', href }
  expect(messageOf(subject, 'p', 'WXSceneSession')).toEqual({
    ...shown,
    title: '转转的店 100%',
    extra: { scene: 'WXSceneSession' },
  })
  expect(messageOf(subject, 'p', 'WXSceneTimeline')).toMatchObject({ title: '转转的店 100% 全场 50% off' })
})

test('an item is recommended by name; without any text only the picture goes out', () => {
  store.set('userNickName', '转转')
  const item = subjectOf({
    share_what: 'share_tuijian',
    share_url_of_sp: 'http://shop/x?a=1',
    sp_desc: '连衣裙',
  })
  // The recommendation's link stays untouched, whereas an invitation's gets `&tt=`.
  expect(item).toEqual({ href: 'http://shop/x?a=1', title: '转转 的推荐', content: '连衣裙' })
  // Kinds are compared with their capitals, so this one matches nothing and the message has
  // neither `href` nor `title`.
  expect(messageOf(subjectOf({ share_what: 'Share_Yaoqing', yqs_url: 'http://shop/' }), 'p', 'WXSceneSession')).toEqual(
    {
      extra: { scene: 'WXSceneSession' },
      content: '',
      thumbs: ['p'],
      pictures: ['p'],
    },
  )
})

test('the picture that goes along is the app’s own where there is none, and never one that did not arrive', async () => {
  const { signal } = new AbortController()
  const of = (share_what: string, share_pic: string) => pictureOf({ share_what, share_pic }, signal)
  const APP = 'images/icons/144x144.png'

  expect(await of('share_yaoqing', 'logo')).toBe(APP)
  expect(await of('share_yaoqing', 'https://pics/1')).toBe('https://pics/1')
  expect(await of('share_tuijian', '')).toBe('')
  expect(await of('', '')).toBe('')
  expect(await of('share_yaoqing', 0 as unknown as string)).toBe('0')
  expect(fetchOnce).not.toHaveBeenCalled()
  expect(await of('share_yaoqing', 'http://pics/1')).toBe('cached http://pics/1')

  vi.mocked(fetchOnce).mockRejectedValue(new Error('status 500'))
  // A failed recommendation picture is dropped silently, while an invitation alerts and falls back
  // to the icon.
  expect(await of('share_tuijian', 'http://pics/1')).toBe('')
  expect(showAlert1).not.toHaveBeenCalled()
  expect(await of('share_yaoqing', 'http://pics/1')).toBe(APP)
  expect(showAlert1).toHaveBeenCalledWith('图片下载失败，请重新试一下')
})
