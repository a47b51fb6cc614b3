/*
 * Serves item lists, text posts, favourites and merchants under the commands of older screens.
 * Most lists are a piece of SQL with its values, handed to one shared function that makes the
 * page. The pieces begin with a fixed part whose placeholder comes first, so the order of the
 * values has to follow it. Adding and editing share one path: check, store the picture files, then
 * write all rows together.
 */
import { avatarOf, fileAddress, large, thumbnail } from './addresses'
import { type Call, type Commands, done, list, PAGE_SIZE, read, refuse } from './commands'
import { containing } from './database'
import { chooseCategories } from './editor'
import { mark } from './feed'
import { ARE_SHOWN, isFollowing } from './follows'
import { findItem, findOwnItem, type Item, itemPage, oneItem, picturesOf, SLOTS } from './items'
import type { User } from './service'
import { quotaRefusal } from './shop'
import { storePictureField } from './uploads'

/** What older screens ask of items and text posts, in their own words. */

/** The first value is who looks. */
const PUBLISHED = `items where deleted = 0 and ${ARE_SHOWN}`
/**
 * The first value is whose favourites are meant, in contrast to the viewer above.
 */
const FAVOURITES = 'items join favourites on item_id = items.id where favourites.user_id = ?'

/** The pictures that come inside the form, by slot; one that is left alone isn't among them, an empty one goes. */
async function picturesIn(call: Call) {
  // An entry without `file` means that the slot is to be emptied.
  const pictures: { slot: number; file?: string; size?: string }[] = []
  for (const slot of SLOTS) {
    const name = `sp_detail_pic${slot}`
    // If slot 1 has data, slot 2 is empty with `_update` at 'yes', and slot 3 has neither, the
    // result holds slot 1 with a file and slot 2 without one. Slot 3 is missing and keeps its
    // picture.
    if (call.text(name, Infinity)) pictures.push({ slot, ...(await storePictureField(call, name)) })
    else if (call.text(`${name}_update`) === 'yes') pictures.push({ slot })
  }
  return pictures
}

/** Stores an item with its pictures in one step. */
async function saveWhole(call: Call, kind: '1' | '2', item?: Item) {
  // With an `item` it edits, without one it adds. The quota counts for new items alone, so a
  // merchant who has used it up can still edit.
  const { store, service } = call
  const user = call.user()
  if (!call.text('sp_desc')) refuse('请输入描述')
  const refusal = item ? undefined : quotaRefusal(service, user)
  if (refusal) refuse(refusal)
  // Has to be finished before the rows are written: storing files is asynchronous, and the
  // function given to `together` isn't.
  const pictures = await picturesIn(call)
  return store.together(() => {
    const now = Date.now()
    // A new item gets its owner, kind and times here and the rest from the update below, which
    // edits share. An edit leaves created_at and refreshed_at alone.
    const id = item?.id ?? store.insert('items', { user_id: user.id, kind, created_at: now, refreshed_at: now })
    // These fields are written whole, so one that the form leaves empty is emptied, and a missing
    // category becomes '0'. The text kind is the exception: without `wz` nothing is spread, and
    // the stored one stays.
    store.update('items', id, {
      name: call.text('sp_name'),
      description: call.text('sp_desc'),
      price: call.text('sp_price'),
      category: call.text('sp_leibie') || '0',
      tags: call.text('sp_tags'),
      ...(kind === '2' && call.text('wz') && { text_kind: call.text('wz') }),
    })
    chooseCategories(call, id, user.id)
    for (const { slot, file, size } of pictures) {
      // Deleting first makes room for a new picture in the same slot. For an entry without a file,
      // nothing follows and the slot stays empty.
      store.run('delete from item_pictures where item_id = ? and slot = ?', id, slot)
      if (file) store.insert('item_pictures', { item_id: id, slot, file, size: size ?? '' })
    }
    return done({ spId: id })
  })
}

const KINDS = ['wenan', 'dongtai', 'peixun', 'pinhuo']

/** Text posts of one kind, or products, with what is searched for in them. */
function textPosts(call: Call) {
  // A word outside the list means products, which are then searched with an empty text kind.
  const textKind = KINDS.includes(call.text('dw')) ? call.text('dw') : ''
  // The placeholders run on from the one in PUBLISHED: viewer, kind, text kind, owner, search,
  // category. `?6` names the last by number because it is used twice, so a value added before it
  // would shift it. An owner or category of 0 means no restriction. `||` binds tighter than
  // `like`, so the search goes over name and description joined together.
  return itemPage(
    call,
    `${PUBLISHED} and kind = ? and text_kind = ? and ? in (0, user_id) and name || description like ? escape '\\'
     and (?6 = 0 or exists (select 1 from item_categories where item_id = items.id and category_id = ?6))
     order by refreshed_at desc, id desc`,
    [
      call.viewer(),
      textKind ? '2' : '1',
      textKind,
      call.number('viewUserId'),
      containing(call.search('searchStr')),
      call.number('currentShowFenLeiId'),
    ],
  )
}

function merchants(call: Call) {
  const { store, service } = call
  const viewer = call.viewer()
  const users = store.all<User>(
    "select * from users where type = '2' order by id limit ? offset ?",
    PAGE_SIZE,
    call.page() * PAGE_SIZE,
  )
  return read(
    list(
      'user',
      users.map((user) => {
        // The newest item that this viewer may see lends the merchant its pictures. The same
        // merchant can therefore look different to two viewers, and one without a visible item has
        // no `dp_pic` fields.
        const newest = store.get<{ id: number }>(
          `select id from ${PUBLISHED} and user_id = ? order by id desc`,
          viewer,
          user.id,
        )
        const pictures = newest ? picturesOf(service, newest.id) : []
        return {
          userId: user.id,
          userNickName: user.nickname,
          user_tx: avatarOf(call, user.avatar),
          user_qianming: user.introduction,
          isMyGuanZhu: isFollowing(service, viewer, user.id) ? 1 : 0,
          ...Object.fromEntries(
            pictures.flatMap(({ slot, file }) => [
              [`dp_pic${slot}`, fileAddress(call, file)],
              [`dp_pic${slot}_240`, thumbnail(call, file)],
              [`dp_pic${slot}_720`, large(call, file)],
              [`dp_pic${slot}_long`, large(call, file)],
            ]),
          ),
        }
      }),
    ),
  )
}

export const olderItems: Commands = {
  at_new: {
    getXinKuan: (call) =>
      itemPage(call, `${PUBLISHED} and kind = '1' order by refreshed_at desc, id desc`, [call.viewer()]),
    getShangJiaXX: merchants,
    // No kind is asked for here, so products and text posts of the user come together.
    getWode_shangPin: (call) =>
      itemPage(call, `${PUBLISHED} and user_id = ? order by refreshed_at desc, id desc`, [
        call.viewer(),
        call.number('userId'),
      ]),
    getWode_shangCang: (call) =>
      itemPage(call, `${FAVOURITES} order by favourites.created_at desc, items.id desc`, [call.number('userId')]),
    getSpSingleLine: oneItem('spId'),
    getShangPin(call) {
      // Whoever asks for it counts on an item.
      findItem(call, call.number('sp_id'))
      return oneItem('sp_id')(call)
    },
    addShangPin: (call) => saveWhole(call, '1'),
    getWenAnHTML: textPosts,
    addWenzhang: (call) => saveWhole(call, '2'),
    // The item is looked up as the user's own before anything is saved; its id and kind stay.
    updateWenzhang: (call) => saveWhole(call, '2', findOwnItem(call, call.number('dealSpId'))),
    doLikeItWenAn: mark('favourites', 'beiLikeSpid'),
    doZanItWenAn: mark('likes', 'beiZanSpid'),
  },

  at_get: {
    // 'shoucang_wa' picks the text posts among the favourites; any other word gives the products.
    getWode_shangCang_sp: (call) =>
      itemPage(call, `${FAVOURITES} and kind = ? order by favourites.created_at desc, items.id desc`, [
        call.number('userId'),
        call.text('doc_type') === 'shoucang_wa' ? '2' : '1',
      ]),
  },

  at_qrcode: {
    /** The picture's path: an item's code is the card of whoever shares it, with the item in the middle. */
    spQrCode(call) {
      // The id in the path comes from the item that was found, not straight from the form. The
      // result of `call.user()` isn't used: it is there to require a login before a path with the
      // token is given out.
      const { id } = findItem(call, call.number('sp_id'))
      call.user()
      return done({ barImg: `at_qrcode.php?user_token=${call.text('user_token')}&sp_id=${id}` })
    },
  },
}
