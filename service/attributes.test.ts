/*
 * Drives the specification, tag and business commands through a test server, as a client would
 * send them. The first test follows one merchant's specification from creation to deletion and
 * lets a second user try to change it in between. The second saves an item with a tag, reads the
 * tag back, and then looks at the values of the fixed category list.
 */
import { expect, test } from 'vitest'
import { testServer } from './testServer'

const { ask, login, upload } = testServer()

test('a merchant keeps specifications with their values; nobody else changes them', async () => {
  const { userToken } = await login('xinshou')
  const change = (dt: string, fields: Record<string, string | number>) => ask('at_guige', { ...fields, userToken, dt })
  const all = async () => (await change('getUserGuiGe__and_zhi', {})).list

  const { gui_ge_id } = await change('newGuiGe', { gui_ge_name: ' 颜色 ' })
  const { gui_ge_zhi_id: red } = await change('newGuiGeZhi', { gui_ge_id, gui_ge_zhi_name: '红' })
  await change('newGuiGeZhi', { gui_ge_id, gui_ge_zhi_name: '蓝' })
  expect(await change('updateGuiGeZhi', { gui_ge_zhi_id: red, gui_ge_zhi_name: '大红' })).toMatchObject({
    code: '918',
    gui_ge_zhi_name: '大红',
  })
  // Values come newest first, so 蓝, added second, stands before the renamed 大红.
  const kept = [
    {
      ugg_gui_ge_name: '颜色',
      guige_zhi_count: 2,
      guige_zhi: [{ uggz_zhi_name: '蓝' }, { uggz_id: red, uggz_zhi_name: '大红' }],
    },
  ]
  expect(await all()).toMatchObject(kept)

  const { userToken: stranger } = await login('nanhu')
  // The ids are real ones of the first merchant. A refusal thus comes from the ownership check and
  // not from an unknown id.
  const attempts: [string, Record<string, string | number>][] = [
    ['updateGuiGe', { gui_ge_id, gui_ge_name: 'x' }],
    ['delGuiGe', { gui_ge_id }],
    ['newGuiGeZhi', { gui_ge_id, gui_ge_zhi_name: 'x' }],
    ['updateGuiGeZhi', { gui_ge_zhi_id: red, gui_ge_zhi_name: 'x' }],
    ['delGuiGeZhi', { gui_ge_zhi_id: red }],
  ]
  for (const [dt, fields] of attempts)
    expect(await ask('at_guige', { ...fields, userToken: stranger, dt }), dt).toMatchObject({ code: '0001' })
  // The refusals alone don't prove that nothing was written; the unchanged list does.
  expect(await all()).toMatchObject(kept)

  await change('delGuiGe', { gui_ge_id })
  expect(await all()).toEqual([])
})

test('an item shows the tags it was saved with; no two categories share a value', async () => {
  const { userToken } = await login('xinshou')
  const tags = (spId: number) => ask('at_sp_sys_tag', { dt: 'list_sp__tag', userToken, spId, dw: 'sp_fengge' })
  // No item has been saved yet, so `spId` is 0. `wdlb1` is the second tag of the family, since the
  // numbering starts at 0.
  const { wdlb1: tag, c } = await tags(0)
  const { body } = await upload(
    {
      dt: 'addShangPin_0120_0407_061122',
      doc_type: '1',
      userToken,
      sp_desc: '短裙',
      sp_gui_ges_nums: 0,
      sp_fengge_str: `${tag.tag_title},`,
      sp_fengge_id: `${tag.tag_id},`,
    },
    undefined,
    'at_update_sp061122',
  )
  const chosen = await tags(body.spId)
  // Exactly one tag may be marked. Together with the next check, which expects the mark on the
  // saved tag, this rules out marks on its neighbours.
  expect(
    Array.from({ length: c }, (_, index) => chosen[`wdlb${index}`].is_selected).filter((mark) => mark === 'yes'),
  ).toHaveLength(1)
  expect(chosen.wdlb1).toEqual({ ...tag, is_selected: 'yes' })

  const { userZhuYing_sub } = await ask('at_setting', { dt: 'getUserZhuYing_sub_0718' })
  const values = userZhuYing_sub.flatMap(({ children }: { children: { value: string }[] }) =>
    children.map(({ value }) => value),
  )
  // A set drops duplicates, so it is smaller than the list as soon as two categories share a
  // value.
  expect(new Set(values).size).toBe(values.length)
})
