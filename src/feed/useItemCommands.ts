/*
 * Maps commands from other screens onto one list: some change its question, others act on an item
 * or pass the message on.
 */
import { continueExport } from '@/export/startExport'
import { tellFact } from '@/facts'
import { postPictures } from '@/forwarding/postPictures'
import type { CommandsOf } from '@/pages'
import { followScanned } from '@/people/follows'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { picturesOf } from '@/server/items'
import type { ItemList } from './useItemList'

type Commands = CommandsOf<'tab-dianpu'>

/** What other screens can tell every list of items. */
export function useItemCommands(items: ItemList) {
  const { signal } = useScreen()

  function refreshNow2ANDclearOld({ userId }: Commands['refreshNow2ANDclearOld']) {
    const owner = String(userId)
    items.list.clear()
    // Without `menu` the earlier choice stays, as it does for the user's own items. The owner is
    // made a string above so that 12 matches the stored "12".
    items.show({ tab: items.tabs[0]!.value, owner, ...(owner !== store.get('userId') && { menu: 'guanzhu' }) })
  }

  function doShareNow({ sp_id, shareToWhat }: Commands['doShareNow']) {
    // Ids may come as number or string, hence the conversion. An item that isn't among the loaded
    // ones is not shared.
    const item = items.list.items.value.find((one) => String(one.sp_id) === String(sp_id))
    if (!item) return
    const pictures = picturesOf(item).map(({ large }) => large)
    postPictures(item.sp_desc, pictures, signal, { toQzone: shareToWhat === '9qq_zone' })
  }

  return {
    doShareNow,
    refreshSpLine: ({ spId }: Commands['refreshSpLine']) => tellFact('itemChanged', { id: spId }),
    search: ({ str }: Commands['search']) => items.show({ search: String(str) }),
    // Drops the search without loading; the cards stay until the next load.
    refreshNow2: () => items.turnTo({ search: '' }),
    refreshNow2ANDclearOld,
    scanedBarcode: ({ barcode }: Commands['scanedBarcode']) => void followScanned(barcode),
    spToWeidian: (command: Commands['spToWeidian']) => continueExport(command),
  }
}
