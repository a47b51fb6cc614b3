/*
 * Fills an empty database with four users, the items of three shops, follows, favourites, forwards
 * and dealings. `fillIn` adds the users first, because everything after them needs their ids, and
 * `publish` then turns a catalogue into rows and returns the item ids. Those ids are picked by
 * position for the favourites and forwards, so the order of the catalogue matters. All writes
 * happen in one `store.together`.
 */
import { addUser, hashPassword, type NewUser } from '../accounts'
import type { Row } from '../database'
import { follow } from '../follows'
import type { Service } from '../service'
import { catalogue, type CatalogueItem } from './catalogue'
import { deal } from './dealings'

/**
 * The order counts: `fillIn` gives the ids their names by position, and the first three users get
 * an avatar. The password is left out because one hash, made at run time, serves all four.
 */
const USERS: Omit<NewUser, 'password'>[] = [
  {
    mobile: '13800000001',
    handle: 'yipin',
    nickname: '衣品工厂店',
    type: '2',
    region: '广东省 广州市',
    introduction: '自有工厂，每天上新。48小时内发货，支持一件代发，7天包换。',
    address: '海珠区布市路18号3楼',
    contact_messaging: 'yipin_kefu',
    contact_phone: '13800000001',
  },
  {
    mobile: '13800000002',
    handle: 'nanhu',
    nickname: '南湖鞋包批发',
    type: '2',
    region: '浙江省 温州市',
    introduction: '鞋包源头货，实物拍摄，三件起批。',
    address: '南湖市场二楼206号',
    contact_messaging: 'nanhu_xiebao',
    contact_phone: '13800000002',
  },
  {
    mobile: '13800000003',
    handle: 'zhuanzhuan',
    nickname: '转转小店',
    region: '上海市',
    introduction: '每天帮你挑几件好看又不贵的。',
  },
  { mobile: '13800000004', handle: 'xinshou', nickname: '新手小店' },
]

const HOUR = 3_600_000

/** Fills an empty database with something to try the client on. */
export async function fillIn(service: Service) {
  const { store } = service
  // A single user of any kind stops the filling, so a second start adds nothing twice.
  if (store.get('select id from users limit 1')) return
  // Hashing is awaited before `together`, whose callback is synchronous and could not wait for it.
  const password = await hashPassword('demo123')
  store.together(() => {
    const ids = USERS.map((user) => addUser(service, { ...user, password }))
    // The cast holds only while USERS has exactly four entries; the compiler would not notice a
    // missing one.
    const [yipin, nanhu, zhuanzhuan, xinshou] = ids as [number, number, number, number]
    for (const id of ids.slice(0, 3)) {
      store.update('users', id, { avatar: service.pictures.addDemo(id, `avatar-${id}`) })
    }

    const published = publish(service, yipin, catalogue.yipin)
    const shoes = publish(service, nanhu, catalogue.nanhu)
    publish(service, zhuanzhuan, catalogue.zhuanzhuan)

    follow(service, zhuanzhuan, yipin)
    follow(service, zhuanzhuan, nanhu)
    follow(service, yipin, zhuanzhuan)
    follow(service, nanhu, zhuanzhuan)
    // From here on the clothing shop looks at its followers first: the newcomer waits.
    store.update('settings', yipin, { fenXiaoShenHe: '1' })
    follow(service, xinshou, yipin)

    const now = Date.now()
    // Needs at least five clothing items and two of shoes. Subtracting the item's id sets the
    // times a few milliseconds apart, so the favourites have a definite order.
    for (const item of [published[0]!, published[4]!, shoes[1]!]) {
      store.insert('favourites', { user_id: zhuanzhuan, item_id: item, created_at: now - item })
    }
    for (const item of [shoes[0]!, published[0]!]) {
      store.insert('forwards', {
        user_id: zhuanzhuan,
        item_id: item,
        device: 'android',
        version: '1.8.8',
        created_at: now,
      })
    }
    deal(service, { yipin, nanhu, zhuanzhuan })
  })
}

/** Gives the items' ids, the newest first. */
function publish({ store, pictures }: Service, owner: number, items: CatalogueItem[]): number[] {
  // Ids made during this call, by table and columns, so two items of one category share its row.
  // The key is JSON text, so callers must name the columns in the same order each time.
  const known = new Map<string, number>()
  const idOf: IdOf = (table, row) => {
    const key = JSON.stringify([table, row])
    const id = known.get(key) ?? store.insert(table, row)
    known.set(key, id)
    return id
  }

  const files = new Map<string, string>()
  const fileOf = (name: string) => {
    const file = files.get(name) ?? pictures.addDemo(owner, name)
    files.set(name, file)
    return file
  }

  // The first item is dated one hour back, the next six, then eleven. The first reversal inserts
  // the oldest first, so ids rise with the dates; the second restores the catalogue's order for
  // the caller.
  return items
    .map((item, index) => ({ item, at: Date.now() - (index * 5 + 1) * HOUR }))
    .reverse()
    .map(({ item, at }) => {
      const choices = choicesOf(item, owner, idOf)
      // The memo of a kind '1' item is 60 percent of its price, rounded: 139 gives 83.
      const id = store.insert('items', {
        user_id: owner,
        kind: item.kind,
        text_kind: item.kind === '2' && item.name ? 'wenan' : '',
        name: item.name,
        description: item.description,
        memo: item.kind === '1' ? `进货价 ${Math.round(Number(item.price) * 0.6)}` : '',
        price: item.price,
        stock: item.stock,
        number: item.number,
        tags: item.tags,
        created_at: at,
        refreshed_at: at,
      })
      // Slots count from 1, unlike the rows of `item_specs` below, which count from 0.
      item.pictures.forEach((name, index) => {
        const file = fileOf(name)
        store.insert('item_pictures', { item_id: id, slot: index + 1, file, size: '675x900' })
      })
      item.paragraphs?.forEach((text, index) => store.insert('item_paragraphs', { item_id: id, slot: index + 1, text }))
      // Pairs each choice with the catalogue row at the same index, so `rows` must follow the
      // order made by `choicesOf`. Without choices the list is empty and `item.choices!` is never
      // reached.
      choices.forEach((choice, row) =>
        store.insert('item_specs', { item_id: id, row, ...item.choices!.rows[row], ...choice }),
      )
      if (item.category) {
        store.insert('item_categories', {
          item_id: id,
          category_id: idOf('categories', { user_id: owner, name: item.category }),
        })
      }
      return id
    })
    .reverse()
}

/** The merchant's own category, specification or value with these columns; made when there is none yet. */
type IdOf = (table: 'categories' | 'specs' | 'spec_values', row: Row) => number

/**
 * Colours are the outer loop and sizes the inner one: two colours in S and M give first S, first
 * M, second S, second M. With four sizes, the third size of the second colour is row 6.
 */
function choicesOf({ choices }: CatalogueItem, owner: number, idOf: IdOf) {
  if (!choices) return []
  const choice = (spec: string, value: string) => {
    const spec_id = idOf('specs', { user_id: owner, name: spec })
    // The specification's id is part of the key, so the same word under two specifications becomes
    // two values.
    const value_id = idOf('spec_values', { spec_id, name: value })
    return { gg_id: String(spec_id), gg_name: spec, gg_zhi_id: String(value_id), gg_zhi_name: value }
  }
  return choices.colours.flatMap((colour) =>
    choices.sizes.map((size) => ({
      model: `${colour},${size}`,
      combination: JSON.stringify({ c: 2, gg_list: [choice('颜色', colour), choice('尺码', size)] }),
    })),
  )
}
