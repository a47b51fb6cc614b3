import { type ItemFactsOptions, useItemFacts } from '@/feed/useItemFacts'
import { itemKey, itemsOf } from '@/server/items'
import type { SpListReply, SpRecord } from '@/server/records'
import type { Expected } from '@/server/send'
import { usePagedList } from '@/ui/usePagedList'

interface Options<Question> extends ItemFactsOptions {
  /** What the list is asked for, where that can change. */
  question?: () => Question
  /** Asks the server for a page. */
  ask: (page: number, expected: Expected<SpListReply>, question: Question) => Promise<SpListReply | undefined>
}

/** Items as older screens list them. */
export function useItems<Question = null>({ question, ask, holdsFavourites }: Options<Question>) {
  const list = usePagedList<SpRecord, Question>({
    question,
    keyOf: itemKey,
    async load(asked, page, signal) {
      const failed = page > 0 ? '网络故障, 重新试一下' : undefined
      const reply = await ask(page, { refused: false, failed, signal }, asked)
      return reply && itemsOf(reply)
    },
  })
  useItemFacts(list, { holdsFavourites })
  return list
}
