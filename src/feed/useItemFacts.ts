import type { Ref } from 'vue'
import { onFact } from '@/facts'
import { useWhenSeen } from '@/platform/front'
import type { Id, SpRecord } from '@/server/records'
import { useSend } from '@/server/send'

/** A list of items, or of items among other things. */
interface Shown<Row> {
  items: Readonly<Ref<readonly Row[]>>
  /** Puts in each row's place what `change` makes of it. One that it makes nothing of goes. */
  update: (change: (row: Row) => Row | undefined) => void
}

export interface ItemFactsOptions {
  /** "memo" brings the owner's private notes. */
  dwm?: 'memo'
  /** Whether a changed item still belongs here. */
  isMeant?: (item: SpRecord) => boolean
}

export const isFavourite = ({ isMyLikeIt }: SpRecord) => Number(isMyLikeIt) !== 0

/** Keeps the items that a screen shows as they are by now, whichever screen has changed them. */
export function useItemFacts<Row extends object>(
  { items, update }: Shown<Row>,
  { dwm, isMeant = () => true }: ItemFactsOptions = {},
) {
  const send = useSend()
  /** What the server has to be asked for. */
  const outdated = new Set<string>()

  const isItem = (row: object, id: Id): row is SpRecord => 'sp_id' in row && String(row.sp_id) === String(id)

  /** Changes every card of the item: a list of forwards may have several. */
  function change(id: Id, alter: (item: SpRecord) => SpRecord | undefined) {
    if (!items.value.some((row) => isItem(row, id))) return
    update((row) => {
      const changed = isItem(row, id) ? alter(row) : row
      return changed as Row | undefined
    })
  }

  const renew = useWhenSeen(() => {
    for (const id of outdated) void load(id)
    outdated.clear()
  })

  async function load(spId: Id) {
    const quietly = { refused: false, failed: false } as const
    const reply = await send('getSpSingleLine_0321', { spId, ...(dwm && { dwm }) }, quietly)
    if (reply) change(spId, ({ zf_id }) => ({ ...reply.sp0, zf_id }))
  }

  onFact('itemChanged', ({ id, now }) => {
    if (now) {
      change(id, (item) => {
        const changed = { ...item, ...now }
        return isMeant(changed) ? changed : undefined
      })
    } else if (items.value.some((row) => isItem(row, id))) {
      outdated.add(String(id))
      renew()
    }
  })
  onFact('itemGone', ({ id }) => change(id, () => undefined))
}
