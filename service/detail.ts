/*
 * Answers requests for an item's detail, and on the way can copy an article into the user's shop
 * or keep a token from the outside platform. `detailOrCopy` picks the path from the request's
 * fields, and each path ends in `detailOf`. The checks rely on `refuse` not returning, so they all
 * stand before the first write.
 */
import { type Call, type Commands, done, read, refuse } from './commands'
import { findItem, type Item, itemDetail, viewerOf } from './items'
import type { User } from './service'
import { quotaRefusal } from './shop'

const detailOf = (call: Call, viewer: number) =>
  read({ c: 1, sp0: itemDetail(call, findItem(call, call.number('spId')), viewer) })

/** Puts a copy of another merchant's article into the user's shop. */
function copyArticle({ store, service }: Call, article: Item, user: User) {
  if (article.kind !== '4') refuse('这不是推文')
  if (article.user_id === user.id) refuse('这篇推文已经在您的店铺里')
  const refusal = quotaRefusal(service, user)
  if (refusal) refuse(refusal)
  store.together(() => {
    const now = Date.now()
    // Price, stock and memo are not taken over. `copied_from` keeps the link to the source, and
    // both times are the moment of copying.
    const copy = store.insert('items', {
      user_id: user.id,
      kind: article.kind,
      name: article.name,
      description: article.description,
      copied_from: article.id,
      created_at: now,
      refreshed_at: now,
    })
    // Only the rows are copied. Both articles then name the same files, so a file may still be in
    // use after one of them is gone.
    store.run(
      'insert into item_pictures (item_id, slot, file, size) select ?, slot, file, size from item_pictures where item_id = ?',
      copy,
      article.id,
    )
    store.run(
      'insert into item_paragraphs (item_id, slot, text) select ?, slot, text from item_paragraphs where item_id = ?',
      copy,
      article.id,
    )
  })
}

/** Keeps what the outside shop platform has just allowed. The item's token says to whom. */
function exportDetail(call: Call) {
  const { service, store } = call
  // The user comes from the item's token here, not from a login.
  const user = viewerOf(service, call.number('spId'), call.text('u_token')) || refuse('内容已过期，请刷新后重试')
  const access_token = call.text('res') || refuse('授权没有完成，请重试')
  store.insert('platform_tokens', { user_id: user, access_token }, 'or replace')
  return { ...detailOf(call, user), userWeidian_access_token: access_token }
}

function detailOrCopy(call: Call) {
  // Checked first, as an export names its user differently from the other two paths.
  if (call.text('afterAuth') === 'yes') return exportDetail(call)
  const isArticleCopy = call.text('dwyyy') === 'addToWode' && call.text('dwxxx') === 'tw'
  if (!isArticleCopy) return detailOf(call, call.viewer())
  copyArticle(call, findItem(call, call.number('spId')), call.user())
  // `spId` has not changed, so this shows the original article and not the new copy.
  return { ...detailOf(call, call.user().id), msg: '已添加到您的店铺' }
}

/** What the outside shop platform knows the user by. */
function platformToken(call: Call) {
  // A reset leaves the row in place and only sets `must_authorise`, so such a user gets 'yes' and
  // an empty token, just like one without a row.
  const kept = call.store.get<{ access_token: string }>(
    'select access_token from platform_tokens where user_id = ? and must_authorise = 0',
    call.actor(),
  )
  return read({ ifReAuth: kept ? 'no' : 'yes', userWeidian_access_token: kept?.access_token ?? '' })
}

/**
 * Several command names lead to the same handlers. The first one only shows the detail: it neither
 * copies nor exports.
 */
export const detail: Commands = {
  at_get_detail_20161122: {
    getSpDetail_0111_061122: (call) => detailOf(call, call.viewer()),
  },

  at_get_detail: { getSpDetail_0111: detailOrCopy },

  at_new: { getSpDetail: detailOrCopy, getUserWeidianToken: platformToken },
  at_get: { getUserWeidianToken_1210: platformToken },

  at_update1: {
    resetWeidianToken(call) {
      call.store.update('platform_tokens', call.user().id, { must_authorise: 1 })
      return done()
    },
  },
}
