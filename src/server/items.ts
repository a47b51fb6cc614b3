import { store } from '@/platform/store'
import { type Id, type ItemKind, type Slot, SLOTS, type SpListReply, type SpRecord } from './records'
import { type Expected, QUIETLY, send } from './send'

/** How the kinds are called in what editors are told. */
export const KIND_WORDS: Record<ItemKind, 'sp' | 'wa' | 'tw'> = { '1': 'sp', '2': 'wa', '4': 'tw' }

export const kindOf = (item: Pick<SpRecord, 'doc_type'>) => String(item.doc_type) as ItemKind

export const isOwn = (item: Pick<SpRecord, 'userId'>) => String(item.userId) === store.get('userId')

export const isFavourite = ({ isMyLikeIt }: Pick<SpRecord, 'isMyLikeIt'>) => Number(isMyLikeIt) !== 0

/** Tells an item from others; one that has been deleted has nothing that does. */
export const itemKey = ({ sp_id }: Pick<SpRecord, 'sp_id'>) => (Number(sp_id) > 0 ? String(sp_id) : undefined)

/** A page of items. One that has been deleted since keeps its place: a page full of them isn't the end of the list. */
export const itemsOf = (reply: SpListReply) =>
  Array.from({ length: Number(reply.c) || 0 }, (_, index) => reply[`sp${index}`] ?? ({ sp_id: 0 } as SpRecord))

/** A page of the user's own items, or of their forwards, the newest first. Nothing when the server doesn't say. */
export async function loadOwnItems(scope: 'wode' | 'zhuanfa', page: number, timeout?: number) {
  const reply = await send(
    'getXinKuanFromAuser_ALL_GUANZHU',
    {
      page,
      dw: 'zuixin',
      dw1: scope,
      doc_type: '0',
      viewUserId: store.get('userId'),
      currentShowFenLeiId: '0',
      searchStr: '',
      sdt: scope === 'wode' ? 'refreshNowInit' : 'showWodeZhuanFa',
    },
    { ...QUIETLY, timeout },
  )
  return reply && itemsOf(reply)
}

/** The item as it is now: `null` when it has been deleted, nothing when the server doesn't say. */
export async function findItem(
  spId: Id,
  { dwm, ...expected }: Pick<Expected<object>, 'failed' | 'signal'> & { dwm?: 'memo' } = {},
): Promise<SpRecord | null | undefined> {
  const asked = { spId, ...(dwm && { dwm }) }
  const reply = await send('getSpSingleLine_0321', asked, { ...QUIETLY, ...expected })
  return reply && (reply.sp0 && itemKey(reply.sp0) ? reply.sp0 : null)
}

export interface Picture {
  slot: Slot
  small: string
  /** 720 pixels wide. */
  large: string
  /** The picture itself, in its full size. */
  stored: string
  /** What cards show: the small one, or the large one where it is the only one. */
  shown: string
}

/** The filled slots, in their order. */
export const picturesOf = (item: SpRecord): Picture[] =>
  SLOTS.flatMap((slot) => {
    const small = item[`sp_detail_pic${slot}`]
    const large = item[`sp_detail_pic${slot}_720`] || small
    if (!small || !large) return []
    return [{ slot, small, large, stored: large.split('?')[0]!, shown: Number(item.spImgCount) === 1 ? large : small }]
  })
