import type { Ref } from 'vue'
import { onFact } from '@/facts'
import { useWhenSeen } from '@/platform/front'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { findItem, isFavourite } from '@/server/items'
import type { Id, SpRecord } from '@/server/records'

/** A list of items; merchants may stand among them. */
interface Shown<Row> {
  items: Readonly<Ref<readonly Row[]>>
  /** Puts in each row's place what `change` makes of it. One that it makes nothing of goes. */
  update: (change: (row: Row) => Row | undefined) => void
  /** Loads all of it anew, once the user sees it. */
  reloadWhenSeen: () => void
}

export interface ItemFactsOptions {
  /** "memo" brings the owner's private notes. */
  dwm?: 'memo'
  /** Whether the user's favourites are listed, and nothing else. */
  holdsFavourites?: () => boolean
}

/** Keeps the items that a screen shows as they are by now, whichever screen has changed them. */
export function useItemFacts<Row extends object>(
  { items, update, reloadWhenSeen }: Shown<Row>,
  { dwm, holdsFavourites = () => false }: ItemFactsOptions = {},
) {
  const screen = useScreen()
  /** What the server has to be asked for. */
  const outdated = new Set<string>()

  const rowsOf = (field: 'sp_id' | 'userId', id: Id) => (row: Row) =>
    String((row as Partial<SpRecord>)[field]) === String(id)

  /** Several rows may be meant: the same item, forwarded twice. */
  function change(isIt: (row: Row) => boolean, alter: (row: Row) => object | undefined) {
    if (items.value.some(isIt)) update((row) => (isIt(row) ? (alter(row) as Row | undefined) : row))
  }

  const loadOutdated = useWhenSeen(() => {
    for (const spId of outdated) void load(spId)
    outdated.clear()
  })

  function renewItem(spId: string) {
    outdated.add(spId)
    loadOutdated()
  }

  async function load(spId: string) {
    const isIt = rowsOf('sp_id', spId)
    const row = items.value.find(isIt)
    if (!row) return
    // A refusal is an answer, too.
    const failed = () => screen.after(5000, () => renewItem(spId))
    const now = await findItem(spId, { dwm, failed, signal: screen.signal })
    if (now === undefined) return
    // It has changed since: the answer may be from before.
    if (items.value.find(isIt) !== row) return load(spId)
    // Some lists know more of an item than this answer says, and which of its forwards a row stands for.
    change(isIt, (row) => (now ? { ...row, ...now, zf_id: (row as Partial<SpRecord>).zf_id } : undefined))
  }

  onFact('itemChanged', ({ id, now }) => {
    const isIt = rowsOf('sp_id', id)
    if (holdsFavourites() && now?.isMyLikeIt && !items.value.some(isIt)) reloadWhenSeen()
    change(isIt, (row) => {
      const item = { ...row, ...now }
      return holdsFavourites() && !isFavourite(item as Row & SpRecord) ? undefined : item
    })
    if (!now) renewItem(String(id))
  })
  onFact('itemGone', ({ id }) => change(rowsOf('sp_id', id), () => undefined))
  onFact('profileChanged', ({ now }) => {
    const isOwn = rowsOf('userId', String(store.get('userId')))
    if (now) change(isOwn, (row) => ({ ...row, ...now }))
    else if (items.value.some(isOwn)) reloadWhenSeen()
  })
  onFact('followsChanged', ({ merchant, follow }) => {
    if (merchant !== undefined)
      change(rowsOf('userId', merchant), (row) => ({ ...row, isMyGuanZhu: follow === 'yes' ? 1 : 0 }))
  })
}
