import { priceIn } from '../src/server/price'
import { type Call, type Commands, refuse, type Reply } from './commands'
import type { Row } from './database'
import { findOwnItem, type Item, SLOTS } from './items'
import type { User } from './service'
import { quotaRefusal } from './shop'
import { grantUpload } from './uploads'

/** Fields of the form that are stored as they come. A form that lacks one leaves it as it is. */
const COLUMNS = {
  sp_name: 'name',
  sp_desc: 'description',
  sp_owner_memo: 'memo',
  sp_bianhao: 'number',
  sp_leibie: 'category',
  sp_tags: 'tags',
  sp_xiaoshou_str: 'sales_titles',
  sp_xiaoshou_id: 'sales_ids',
  sp_fengge_str: 'style_titles',
  sp_fengge_id: 'style_ids',
  wa_wanan_str: 'post_titles',
  wa_wanan_id: 'post_ids',
}

interface SpecRow extends Row {
  model: string
  combination: string
  price: string
  stock: string
}

/** Some rows are older than the combinations: their words are all there is. */
const NO_COMBINATION = '{"c":0,"gg_list":[]}'

function combinationOf(text: string): string | undefined {
  try {
    const { gg_list } = JSON.parse(decodeURIComponent(text || NO_COMBINATION))
    const values = gg_list.map((value: Record<string, unknown>) =>
      Object.fromEntries(
        ['gg_id', 'gg_name', 'gg_zhi_id', 'gg_zhi_name'].map((name) => [name, String(value[name] ?? '')]),
      ),
    )
    return JSON.stringify({ c: values.length, gg_list: values })
  } catch {
    return undefined
  }
}

const specRows = (call: Call) =>
  Array.from({ length: call.number('sp_gui_ges_nums') }, (_, row): SpecRow => ({
    model: call.text(`sp_xinghao_${row}`) || refuse(`第 ${row + 1} 款型号名称没有填写`),
    combination: combinationOf(call.text(`sp_xinghao_new_${row}`)) ?? refuse(`第 ${row + 1} 款型号没有选择规格`),
    price: call.text(`sp_price_${row}`),
    stock: call.text(`sp_kucun_${row}`),
  }))

/** The pictures that the item keeps, by slot. Their addresses may ask for any rendition. */
const keptPictures = (call: Call) =>
  SLOTS.flatMap((slot) => {
    const address = call.text(`oriPicUrl${slot}`)
    if (!address) return []
    const picture = call.store.get<{ file: string; size: string }>(
      `select key as file, coalesce((select size from item_pictures where file = key limit 1), '') as size
       from files where key = ? and media_type like 'image/%'`,
      /\/ruv\/file\/(\w+)(\?|$)/.exec(address)?.[1] ?? '',
    )
    return [{ slot, ...(picture ?? refuse(`第 ${slot} 张图片已经失效，请重新选择`)) }]
  })

/** Stores which of their categories the owner has ticked. */
export function chooseCategories(call: Call, id: number, owner: number) {
  if (!call.has('sp_fenlei_DB')) return
  const { store } = call
  // A copied item comes with the other merchant's categories: those stay behind.
  const own = new Set(
    store.all<{ id: number }>('select id from categories where user_id = ?', owner).map((category) => category.id),
  )
  store.run('delete from item_categories where item_id = ?', id)
  for (const category_id of new Set(call.text('sp_fenlei_DB').split('|').map(Number))) {
    if (own.has(category_id)) store.insert('item_categories', { item_id: id, category_id })
  }
}

/** Stores what the form says. Pictures are yet to come: gives a grant for each slot. */
function save(call: Call, { id, kind, user_id }: Item): Reply {
  const { store, service } = call
  if (!call.text(kind === '4' ? 'sp_name' : 'sp_desc')) refuse(kind === '4' ? '请输入推文标题' : '请输入描述')
  const pictures = keptPictures(call)

  const put = (columns: Row) => store.update('items', id, columns)
  const replace = (table: string, rows: Row[]) => {
    store.run(`delete from ${table} where item_id = ?`, id)
    for (const row of rows) store.insert(table, { item_id: id, ...row })
  }

  put(
    Object.fromEntries(
      Object.entries(COLUMNS).flatMap(([field, column]) => (call.has(field) ? [[column, call.text(field)]] : [])),
    ),
  )
  replace('item_pictures', pictures)
  if (call.has('sp_gui_ges_nums')) {
    const rows = specRows(call)
    replace(
      'item_specs',
      rows.map((spec, row) => ({ row, ...spec })),
    )
    put(
      rows.length
        ? {
            price: rows[0]!.price,
            stock: String(rows.reduce((sum, { stock }) => sum + (parseInt(priceIn(stock) || stock) || 0), 0)),
          }
        : { price: call.text('sp_price_noXingHao'), stock: call.text('sp_kucun_noXingHao') },
    )
  }
  if (kind === '4') {
    replace(
      'item_paragraphs',
      SLOTS.flatMap((slot) => {
        const text = call.text(`sp_desc_${slot}`)
        return text ? [{ slot, text }] : []
      }),
    )
  }
  chooseCategories(call, id, user_id)

  // Only the latest save may fill the slots.
  store.run("delete from upload_grants where purpose = 'item' and target = ?", id)
  const grants = SLOTS.map((slot) => grantUpload(service, user_id, 'item', id, slot))
  return Object.fromEntries(
    grants.flatMap(({ token, key }, index) => [
      [`token${index}`, token],
      [`key_name_${index}`, key],
    ]),
  )
}

function addItem(call: Call, user: User): Item {
  const { store, service } = call
  const kind = call.text('doc_type')
  if (!['1', '2', '4'].includes(kind)) refuse('请选择要发布的内容')
  const refusal = quotaRefusal(service, user) ?? keysRefusal(call, user)
  if (refusal) refuse(refusal)
  const now = Date.now()
  const id = store.insert('items', {
    user_id: user.id,
    kind,
    copied_from: call.number('addToMy_yuantou_spid') || null,
    created_at: now,
    refreshed_at: now,
  })
  return store.get<Item>('select * from items where id = ?', id)!
}

/** Says so where the user never got these keys. Some clients bring none. */
function keysRefusal(call: Call, user: User): string | undefined {
  const keys = ['canKeyT', 'canKeyS', 'canKeyG'].map((name) => call.text(name))
  const given = 'quota_keys where key_t = ? and key_s = ? and key_g = ? and user_id = ?'
  const isKnown = !keys[0] || call.store.count(given, ...keys, user.id)
  return isKnown ? undefined : '发布许可已失效，请重新打开发布页面'
}

/** Clients go by what they get, and read neither the code nor the words. */
const saved = (fields: Reply): Reply => ({ code: '1', msg: '已保存', ...fields })

export const editor: Commands = {
  at_update_sp061122: {
    // The same form once more makes one more item: nothing tells a second try from a second item.
    addShangPin_0120_0407_061122: (call) =>
      call.store.together(() => {
        const item = addItem(call, call.user())
        return saved({ spId: item.id, ...save(call, item) })
      }),
    updateShangPin_0120_0407_061112: (call) =>
      call.store.together(() => saved(save(call, findOwnItem(call, call.number('dealSpId'))))),
  },
}
