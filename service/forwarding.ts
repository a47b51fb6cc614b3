/*
 * Hands out an item's pictures for forwarding and records that it was forwarded. The pictures are
 * marked for the forwarder if the item's owner has set this; the record is made along with them
 * when the form asks, or by a command of its own.
 */
import { large } from './addresses'
import { type Call, type Commands, done, refuse } from './commands'
import { findItem, picturesOf, viewerOf } from './items'

/** Who forwards: the signed-in user, else the one whom the item was shown to. */
function forwarder(call: Call, item: number) {
  const user = call.signedIn()
  if (user) return user.id
  const viewer = viewerOf(call.service, item, call.text('s'), call.has('ss') ? call.text('ss') : undefined)
  // The proof that came with the item has to lead to the same user whom the form names.
  if (!viewer || viewer !== call.number('userId')) refuse('内容已过期，请刷新后重试')
  return viewer
}

function logForward(call: Call, item: number, user: number) {
  call.store.insert('forwards', {
    user_id: user,
    item_id: item,
    device: call.text('fromDevice'),
    version: call.text('dtVer'),
    created_at: Date.now(),
  })
}

export const forwarding: Commands = {
  at_get_sp_shuiyin: {
    get_sp_shuiyin_pic(call) {
      const { service, store } = call
      const item = findItem(call, call.number('spId'))
      const user = forwarder(call, item.id)
      // The owner's setting decides, not the forwarder's. It relies on every owner having a row in
      // settings.
      const { addShuiYin } = store.get<{ addShuiYin: string }>(
        'select addShuiYin from settings where user_id = ?',
        item.user_id,
      )!
      const addresses = picturesOf(service, item.id).map(({ file }) => {
        const shown = addShuiYin === '1' ? service.pictures.marked(file, user) : file
        return large(call, shown)
      })
      if (call.text('addZfLog') === 'yes') logForward(call, item.id, user)
      return done({ sp_pic_720_arr: addresses.join('||') })
    },

    addZfLog(call) {
      const item = findItem(call, call.number('spId'))
      logForward(call, item.id, call.actor())
      return done()
    },
  },
}
