/*
 * Takes one address book entry through loading and on into an order's consignee, with `fetch`
 * stubbed.
 */
import { expect, test, vi } from 'vitest'
import { consigneeOf, loadAddresses } from './consignee'

test('an order goes to an address without a post code and a street as the server has it', async () => {
  const address = {
    shr_id: 1,
    shr_xingming: '李雷',
    shr_dianhua: 138,
    you_bian: null,
    shr_shi: '杭州市',
    shr_dizhi: '1号',
  }
  vi.stubGlobal('fetch', async () => Response.json({ code: '0000', c: 1, shr: { 1: address } }))
  const [loaded] = (await loadAddresses({}))!
  vi.unstubAllGlobals()
  expect(loaded).toMatchObject({ you_bian: '', shr_jiedao: '' })
  // Province, district and street are filled in as empty texts, which `placeOf` drops, so no stray
  // spaces get into the address.
  expect(consigneeOf(loaded!)).toEqual({
    order_shr_name: '李雷',
    order_shr_tel: '138',
    order_shr_youbian: '',
    order_address_daifa: '杭州市 1号',
  })
})
