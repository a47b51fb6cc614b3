import { store } from '@/platform/store'
import { numberToSend } from '@/server/price'
import { type CanAddReply, type Id, type ItemKind, SLOTS } from '@/server/records'
import { get_G_CURRENT_APP_NAME, get_G_CURRENT_VERSION_NAME } from '@/server/settings'
import type { ItemForm, ItemPicture, TagFamily } from './form'

/** What becomes of the form. */
export type Task =
  | { is: 'new'; permission?: CanAddReply }
  /** An own item out of another merchant's. */
  | { is: 'copy'; permission?: CanAddReply; source: Id }
  | { is: 'edit'; item: Id }

type Fields = Record<string, string>

/** What stands in each of the item's places; an article's paragraph may have no picture. */
export const slotsOf = ({ kind, pictures, paragraphs }: ItemForm): (ItemPicture | undefined)[] =>
  kind === '4' ? paragraphs.map(({ picture }) => picture) : pictures

/** Whose tags go with an item of the kind. */
const FAMILIES: Record<ItemKind, TagFamily[]> = { '1': ['sp_xiaoshou', 'sp_fengge'], '2': ['wa_wanan'], '4': [] }

/** The fields of a save in groups; which of them go, and in which order, is the task's. */
const groups = {
  source: (_form: ItemForm, task: Task): Fields =>
    task.is === 'copy' ? { addToMy_yuantou_spid: String(task.source), addToMy: 'yes' } : {},

  pictures: (form: ItemForm, task: Task): Fields => ({
    ...(task.is === 'new' ? {} : Object.assign({}, ...slotsOf(form).map((picture, at) => slot(picture, at + 1, task)))),
    ...emptySlots(form, task),
  }),

  price: ({ kind, price, stock, rows }: ItemForm): Fields => {
    if (kind !== '1') return {}
    if (!rows.length) {
      return {
        sp_price_noXingHao: numberToSend(price),
        sp_kucun_noXingHao: numberToSend(stock),
        sp_price: '',
        sp_gui_ges_nums: '0',
      }
    }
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
  },

  priceBefore: ({ price }: ItemForm): Fields => ({ sp_price_ori: price }),
  article: ({ kind }: ItemForm): Fields => (kind === '4' ? { isTuiWen: 'yes' } : {}),
  add: (): Fields => ({ dt: 'addShangPin_0120_0407_061122' }),
  update: (_form: ItemForm, task: Task): Fields => ({
    dt: 'updateShangPin_0120_0407_061112',
    dealSpId: task.is === 'edit' ? String(task.item) : '',
  }),
  kind: ({ kind }: ItemForm): Fields => ({ doc_type: kind }),

  permission: (_form: ItemForm, task: Task): Fields => {
    const { canKeyT = '', canKeyS = '', canKeyG = '' } = (task.is !== 'edit' && task.permission) || {}
    return { canKeyT, canKeyS, canKeyG, canKeyG_from: get_G_CURRENT_APP_NAME() }
  },

  name: ({ name }: ItemForm): Fields => ({ sp_name: name }),
  number: ({ number }: ItemForm): Fields => ({ sp_bianhao: number }),
  description: ({ kind, description, paragraphs }: ItemForm): Fields => ({
    sp_desc: description,
    ...(kind === '4' && Object.fromEntries(SLOTS.map((slot) => [`sp_desc_${slot}`, paragraphs[slot - 1]?.text ?? '']))),
  }),
  memo: ({ memo }: ItemForm): Fields => ({ sp_owner_memo: memo }),
  labels: ({ category, tags, ownCategories }: ItemForm): Fields => ({
    sp_leibie: category,
    sp_tags: tags,
    sp_fenlei_DB: ownCategories.join('|'),
  }),
  user: (): Fields => ({ userToken: String(store.get('userToken')) }),
  version: (): Fields => ({ dtVer: get_G_CURRENT_VERSION_NAME(), dtApp: get_G_CURRENT_APP_NAME() }),

  systemTags: ({ kind, systemTags }: ItemForm, task: Task): Fields => {
    const families = FAMILIES[kind]
    const chosen = families.map((family) => ({
      [`${family}_str`]: systemTags[family].titles,
      [`${family}_id`]: systemTags[family].ids,
    }))
    const changes = families.map((family) => ({
      [`${family}_id____if_modified`]: systemTags[family].ids === systemTags[family].idsBefore ? 'no' : 'yes',
    }))
    return Object.assign({}, ...chosen, ...(task.is === 'edit' ? changes : []))
  },
}

const ADDED: (keyof typeof groups)[] = [
  'source',
  'pictures',
  'price',
  'article',
  'add',
  'kind',
  'permission',
  'name',
  'description',
  'memo',
  'number',
  'user',
  'labels',
  'version',
  'systemTags',
]
const UPDATED: (keyof typeof groups)[] = [
  'pictures',
  'price',
  'priceBefore',
  'article',
  'update',
  'name',
  'kind',
  'number',
  'description',
  'memo',
  'labels',
  'systemTags',
  'user',
]

/** The whole form of a save, in the order in which the server gets it. */
export const saveFields = (form: ItemForm, task: Task): Fields =>
  Object.assign({}, ...(task.is === 'edit' ? UPDATED : ADDED).map((group) => groups[group](form, task)))

function slot(picture: ItemPicture | undefined, at: number, task: Task): Fields {
  return {
    ...(task.is === 'edit' && { [`sp_detail_pic${at}_update`]: 'yes', [`oriPicUrl_wh_${at}_update`]: 'yes' }),
    ...(picture?.address && { [`oriPicUrl${at}`]: picture.address, [`oriPicUrl_wh_${at}`]: picture.size ?? '' }),
    ...(picture && !picture.address && { [`oriPicUrl_wh_${at}`]: '', [`oriPicUrl${at}`]: '' }),
  }
}

/** The places after the last picture; the pictures of a new item say nothing of their own. */
function emptySlots(form: ItemForm, task: Task): Fields {
  const slots = slotsOf(form)
  const count = slots.filter(Boolean).length
  const empty = SLOTS.filter((at) => at > count && (task.is === 'new' || !slots[at - 1]))
  return Object.fromEntries(empty.map((at) => [`oriPicUrl${at}`, '']))
}
