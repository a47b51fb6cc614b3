/*
 * Turns an item's form into the flat record of strings that one save sends. The task picks one of
 * two builders, for a new or copied item or for an edit, and both spread in the same helpers for
 * pictures, prices, descriptions and tags. Since those parts are spread in place, moving a line
 * changes the order of the fields sent. The form is only read here, and the user's token is taken
 * from the store at each save.
 */
import { store } from '@/platform/store'
import { numberToSend } from '@/server/price'
import { type CanAddReply, type Id, type ItemKind, SLOTS } from '@/server/records'
import { APP_NAME, VERSION_NAME } from '@/server/version'
import type { ItemForm, ItemPicture, TagFamily } from './form'

/** What becomes of the form. */
export type Task = (
  | { is: 'new' }
  /** An own item out of another merchant's. */
  | { is: 'copy'; source: Id }
  | { is: 'edit'; item: Id }
) & {
  /** To publish one more item. */
  permission?: CanAddReply
}

type Fields = Record<string, string>

/** What stands in each of the item's places; an article's paragraph may have no picture. */
export const slotsOf = ({ kind, pictures, paragraphs }: ItemForm): (ItemPicture | undefined)[] =>
  kind === '4' ? paragraphs.map(({ picture }) => picture) : pictures

/** Whose tags go with an item of the kind. */
const FAMILIES: Record<ItemKind, TagFamily[]> = { '1': ['sp_xiaoshou', 'sp_fengge'], '2': ['wa_wanan'], '4': [] }

/** The whole form of a save, in the order in which the server gets it. */
export const saveFields = (form: ItemForm, task: Task): Fields =>
  task.is === 'edit' ? fieldsOfChanged(form, task) : fieldsOfNew(form, task)

function fieldsOfNew(form: ItemForm, task: Exclude<Task, { is: 'edit' }>): Fields {
  // Keys that the permission lacks, or a missing permission, go out as empty strings, so the three
  // fields are present in every new item.
  const { canKeyT = '', canKeyS = '', canKeyG = '' } = task.permission ?? {}
  return {
    ...(task.is === 'copy' && { addToMy_yuantou_spid: String(task.source), addToMy: 'yes' }),
    ...pictures(form, task),
    ...price(form),
    ...(form.kind === '4' && { isTuiWen: 'yes' }),
    dt: 'addShangPin_0120_0407_061122',
    doc_type: form.kind,
    canKeyT,
    canKeyS,
    canKeyG,
    canKeyG_from: APP_NAME,
    sp_name: form.name,
    ...description(form),
    sp_owner_memo: form.memo,
    sp_bianhao: form.number,
    userToken: String(store.get('userToken')),
    sp_leibie: form.category,
    sp_tags: form.tags,
    sp_fenlei_DB: form.ownCategories.join('|'),
    dtVer: VERSION_NAME,
    dtApp: APP_NAME,
    ...systemTags(form),
  }
}

/**
 * An edit carries no publishing keys. It names its item in `dealSpId`, and adds which tag families
 * have changed.
 */
const fieldsOfChanged = (form: ItemForm, task: Extract<Task, { is: 'edit' }>): Fields => ({
  ...pictures(form, task),
  ...price(form),
  sp_price_ori: form.price,
  ...(form.kind === '4' && { isTuiWen: 'yes' }),
  dt: 'updateShangPin_0120_0407_061112',
  dealSpId: String(task.item),
  sp_name: form.name,
  doc_type: form.kind,
  sp_bianhao: form.number,
  ...description(form),
  sp_owner_memo: form.memo,
  sp_leibie: form.category,
  sp_tags: form.tags,
  sp_fenlei_DB: form.ownCategories.join('|'),
  ...systemTags(form),
  ...changedTags(form),
  userToken: String(store.get('userToken')),
})

/** Each picture's fields, then the empty places after them; the pictures of a new item say nothing of their own. */
function pictures(form: ItemForm, task: Task): Fields {
  const slots = slotsOf(form)
  const count = slots.filter(Boolean).length
  // Places count from 1, the array from 0. In an edit whose paragraphs hold A, nothing, C, the
  // count is 2: place 3 is past it but filled, so the blanks start at 4.
  const empty = SLOTS.filter((at) => at > count && (task.is === 'new' || !slots[at - 1]))
  return Object.assign(
    {},
    ...(task.is === 'new' ? [] : slots.map((picture, at) => slot(picture, at + 1, task))),
    ...empty.map((at) => ({ [`oriPicUrl${at}`]: '' })),
  )
}

/**
 * The price and stock stand either in the item's own two fields or in numbered ones for each row,
 * and the fields of the other way are marked as unused.
 */
function price({ kind, price, stock, rows }: ItemForm): Fields {
  if (kind !== '1') return {}
  if (!rows.length) {
    return {
      sp_price_noXingHao: numberToSend(price),
      sp_kucun_noXingHao: numberToSend(stock),
      sp_price: '',
      sp_gui_ges_nums: '0',
    }
  }
  // Rows are numbered from 0, unlike pictures. Rows at 299 and 319 give `sp_price` and
  // `sp_price_0` from the first, `sp_price_1` from the second, and a count of "2".
  const each = rows.map((row, k) => ({
    ...(k === 0 && { sp_price: numberToSend(row.price) }),
    [`sp_price_${k}`]: numberToSend(row.price),
    [`sp_kucun_${k}`]: numberToSend(row.stock),
    [`sp_xinghao_${k}`]: row.model,
    [`sp_xinghao_new_${k}`]: row.combination ? encodeURIComponent(JSON.stringify(row.combination)) : '',
  }))
  return Object.assign({ sp_price_noXingHao: '-', sp_kucun_noXingHao: '-' }, ...each, {
    sp_gui_ges_nums: String(rows.length),
  })
}

/**
 * An article sends a text for each place, empty past its last paragraph, so a paragraph that was
 * removed leaves no old text out of the save.
 */
const description = ({ kind, description, paragraphs }: ItemForm): Fields => ({
  sp_desc: description,
  ...(kind === '4' && Object.fromEntries(SLOTS.map((slot) => [`sp_desc_${slot}`, paragraphs[slot - 1]?.text ?? '']))),
})

const systemTags = ({ kind, systemTags }: ItemForm): Fields =>
  Object.fromEntries(
    FAMILIES[kind].flatMap((family) => [
      [`${family}_str`, systemTags[family].titles],
      [`${family}_id`, systemTags[family].ids],
    ]),
  )

/**
 * Compares with the ids of the last successful save, which `savingOf` moves forward: saving twice
 * without touching the tags says "no" the second time.
 */
const changedTags = ({ kind, systemTags }: ItemForm): Fields =>
  Object.fromEntries(
    FAMILIES[kind].map((family) => [
      `${family}_id____if_modified`,
      systemTags[family].ids === systemTags[family].idsBefore ? 'no' : 'yes',
    ]),
  )

/**
 * A picture with an address sends it with its size; one still to be uploaded sends both empty. A
 * place without a picture sends only the update marks in an edit, and nothing in a copy.
 */
function slot(picture: ItemPicture | undefined, at: number, task: Task): Fields {
  return {
    ...(task.is === 'edit' && { [`sp_detail_pic${at}_update`]: 'yes', [`oriPicUrl_wh_${at}_update`]: 'yes' }),
    ...(picture?.address && { [`oriPicUrl${at}`]: picture.address, [`oriPicUrl_wh_${at}`]: picture.size ?? '' }),
    ...(picture && !picture.address && { [`oriPicUrl_wh_${at}`]: '', [`oriPicUrl${at}`]: '' }),
  }
}
