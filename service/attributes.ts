/*
 * Answers the commands about what describes an item: fixed business categories, fixed tags, and
 * specifications with values that merchants keep themselves. The first two come from constants in
 * the code; only the marks on chosen tags are read from the item. Specifications live in `specs`
 * and their values in `spec_values`, which point to a specification by `spec_id`. Commands that
 * change an existing record first look it up by id and signed-in user, and the lookup refuses by
 * throwing, so nothing after it runs.
 */
import { businesses } from './businesses'
import { type Call, changed, type Commands, done, list, refuse } from './commands'

/** The service's own tags, by family: where an item keeps the chosen ones, the first id, the titles. */
const TAG_FAMILIES = {
  sp_xiaoshou: {
    column: 'sales_ids',
    from: 1,
    titles: ['新款', '爆款', '现货', '清仓', '一件代发', '厂家直销', '限量'],
  },
  sp_fengge: {
    column: 'style_ids',
    from: 101,
    titles: ['简约', '通勤', '休闲', '韩版', '复古', '甜美', '欧美', '学院', '运动', '民族风'],
  },
  wa_wanan: {
    column: 'post_ids',
    from: 201,
    titles: ['新品预告', '搭配', '买家秀', '早安', '晚安', '活动', '生活', '幽默'],
  },
}

/**
 * Lists one family's tags and marks those that the item in `spId` has. The family must be a key of
 * the table above, because its column name goes into the SQL text, where a placeholder can't stand
 * for a column.
 */
function tags(call: Call) {
  const family = call.text('dw')
  if (!Object.hasOwn(TAG_FAMILIES, family)) refuse('服务器不认识这类标签')
  const { column, from, titles } = TAG_FAMILIES[family as keyof typeof TAG_FAMILIES]
  const item = call.store.get<{ ids: string }>(`select ${column} as ids from items where id = ?`, call.number('spId'))
  // Ids are kept as text with commas: "102,105" becomes the set of "102" and "105". Without an
  // item the set is empty, and no tag is marked.
  const chosen = new Set(item?.ids.split(','))
  return changed(
    list(
      'wdlb',
      titles.map((tag_title, index) => {
        // The id follows from the position: 通勤, second in a family that starts at 101, is 102.
        // Items store these ids, so a new title belongs at the end of its family; inserted
        // earlier, it would shift the meaning of saved ones.
        const tag_id = from + index
        return { tag_id, tag_title, is_selected: chosen.has(String(tag_id)) ? 'yes' : 'no' }
      }),
    ),
  )
}

interface Named {
  id: number
  name: string
}

/**
 * A name of blanks alone is empty after trimming and is refused.
 */
const nameIn = (call: Call, field: string) => call.text(field).trim() || refuse('请输入名称')

/**
 * Somebody else's specification gets the same answer as one that doesn't exist.
 */
const findSpec = (call: Call) =>
  call.store.get<Named>(
    'select id, name from specs where id = ? and user_id = ?',
    call.number('gui_ge_id'),
    call.user().id,
  ) ?? refuse('没有找到这个规格')

/**
 * A value has no owner of its own; the join finds the owner through its specification.
 */
const findSpecValue = (call: Call) =>
  call.store.get<Named>(
    'select spec_values.id, spec_values.name from spec_values join specs on specs.id = spec_id where spec_values.id = ? and user_id = ?',
    call.number('gui_ge_zhi_id'),
    call.user().id,
  ) ?? refuse('没有找到这个属性')

/** What an item can be: its category, its tags, and the specifications that a merchant keeps for their items. */
export const attributes: Commands = {
  at_setting: {
    getUserZhuYing: () => done({ userZhuYing: businesses.map(({ value, text }) => ({ value, text })) }),
    getUserZhuYing_sub_0718: () => done({ userZhuYing_sub: businesses }),
  },

  at_sp_sys_tag: { list_sp__tag: tags },

  at_guige: {
    getUserGuiGe__and_zhi(call) {
      const specs = call.store.all<Named>(
        'select id, name from specs where user_id = ? order by id desc',
        call.user().id,
      )
      return changed({
        c: specs.length,
        list: specs.map(({ id, name }) => {
          const values = call.store.all<Named>(
            'select id, name from spec_values where spec_id = ? order by id desc',
            id,
          )
          return {
            ugg_id: id,
            ugg_gui_ge_name: name,
            guige_zhi_count: values.length,
            guige_zhi: values.map((value) => ({ uggz_id: value.id, uggz_zhi_name: value.name })),
          }
        }),
      })
    },

    newGuiGe(call) {
      const name = nameIn(call, 'gui_ge_name')
      const id = call.store.insert('specs', { user_id: call.user().id, name })
      return changed({ gui_ge_id: id, gui_ge_name: name, msg: '规格已添加' })
    },

    updateGuiGe(call) {
      const name = nameIn(call, 'gui_ge_name')
      call.store.update('specs', findSpec(call).id, { name })
      return changed({ gui_ge_name: name, msg: '规格已修改' })
    },

    delGuiGe(call) {
      const { id } = findSpec(call)
      // Values left without their specification could no longer be changed or deleted, since
      // `findSpecValue` reaches the owner through `specs`.
      call.store.together(() => {
        call.store.run('delete from spec_values where spec_id = ?', id)
        call.store.run('delete from specs where id = ?', id)
      })
      return changed({ msg: '规格已删除' })
    },

    newGuiGeZhi(call) {
      const name = nameIn(call, 'gui_ge_zhi_name')
      // `findSpec` runs before the insert, so a value can't be added to another merchant's
      // specification.
      const id = call.store.insert('spec_values', { spec_id: findSpec(call).id, name })
      return changed({ gui_ge_zhi_id: id, gui_ge_zhi_name: name, msg: '属性已添加' })
    },

    updateGuiGeZhi(call) {
      const name = nameIn(call, 'gui_ge_zhi_name')
      call.store.update('spec_values', findSpecValue(call).id, { name })
      return changed({ gui_ge_zhi_name: name, msg: '属性已修改' })
    },

    delGuiGeZhi(call) {
      call.store.run('delete from spec_values where id = ?', findSpecValue(call).id)
      return changed({ msg: '属性已删除' })
    },
  },
}
