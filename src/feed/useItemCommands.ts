import { continueExport } from '@/export/startExport'
import type { CommandsOf } from '@/pages'
import { followScanned } from '@/people/follows'
import { useSend } from '@/server/send'
import type { ItemList } from './useItemList'

type Commands = CommandsOf<'tab-dianpu'>

/** What other screens can tell every list of items. */
export function useItemCommands(items: ItemList) {
  const send = useSend()

  function refreshNow2ANDclearOld({ userId }: Commands['refreshNow2ANDclearOld']) {
    items.list.clear()
    items.turnTo({ owner: String(userId), category: '0', order: 'zuixin', kind: '0' })
    items.reload()
  }

  return {
    refreshSpLine: ({ spId }: Commands['refreshSpLine']) => items.refreshItem(spId),
    search: ({ str }: Commands['search']) => items.search(String(str)),
    refreshNow2: () => items.turnTo({ search: '' }),
    refreshNow2ANDclearOld,
    scanedBarcode: ({ barcode }: Commands['scanedBarcode']) => void followScanned(barcode),
    spToWeidian: (command: Commands['spToWeidian']) => continueExport(command, send),
  }
}
