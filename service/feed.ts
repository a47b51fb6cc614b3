/*
 * Lists items by scope and carries out what a user does to one of them: mark, delete, refresh, or
 * take a forward off the list. A list starts from the scope that 'dw1' names, gains a condition
 * for each filter in the form, and goes to itemPage as one query with its values. Favourites and
 * forwards are records of their own, so a deleted item, which is merely flagged, still appears in
 * those two lists.
 */
import { type Call, type Commands, done, refuse } from './commands'
import { containing, type Value } from './database'
import { ARE_SHOWN } from './follows'
import { findItem, findOwnItem, has, itemPage, oneItem } from './items'

/**
 * `from` holds one question mark, filled with the number that the form gives in the field named by
 * `whose`.
 */
interface Scope {
  from: string
  whose: 'userId' | 'viewUserId'
  order: string
  /** The viewer's records of items outlive these. */
  keepsDeleted?: boolean
}

/**
 * Every order ends in an id, so that rows of the same moment keep their places from one page to
 * the next.
 */
const SCOPES: Record<string, Scope> = {
  guanzhu: {
    from: 'items join follows on followed = items.user_id and in_force = 1 and follower = ?',
    whose: 'userId',
    order: 'refreshed_at desc, items.id desc',
  },
  wode: {
    from: 'items join users on users.id = user_id and users.id = ?',
    whose: 'viewUserId',
    order: 'refreshed_at desc, items.id desc',
  },
  shoucang: {
    from: 'items join favourites on item_id = items.id and favourites.user_id = ?',
    whose: 'userId',
    order: 'favourites.created_at desc, items.id desc',
    keepsDeleted: true,
  },
  zhuanfa: {
    from: 'items join forwards on item_id = items.id and forwards.user_id = ?',
    whose: 'userId',
    order: 'forwards.id desc',
    keepsDeleted: true,
  },
}

function itemList(call: Call) {
  // Object.hasOwn keeps inherited names such as 'constructor' from passing as a scope.
  const scope = Object.hasOwn(SCOPES, call.text('dw1')) ? SCOPES[call.text('dw1')]! : refuse('服务器不认识这个列表')
  const conditions = [scope.keepsDeleted ? 'true' : 'deleted = 0']
  // The values must follow the order of the question marks. The scope's own comes first, as its
  // join stands before the conditions.
  const values: Value[] = [call.number(scope.whose)]
  const where = (condition: string, ...more: Value[]) => {
    conditions.push(condition)
    values.push(...more)
  }

  // Only a shop needs this check: followed shops are joined by follows in force, and the other two
  // lists are the viewer's own records.
  if (scope === SCOPES.wode) where(ARE_SHOWN, call.viewer())
  const kind = call.text('doc_type')
  if (kind && kind !== '0') where('kind = ?', kind)
  const category = call.number('currentShowFenLeiId')
  if (category) where('items.id in (select item_id from item_categories where category_id = ?)', category)
  // Every word has to occur, each in any of the three columns. Two words thus add two conditions
  // and six values.
  for (const word of call.search('searchStr').split(/\s+/).filter(Boolean)) {
    const pattern = containing(word)
    const columns = ['name', 'description', 'number'].map((column) => `items.${column} like ? escape '\\'`)
    where(`(${columns.join(' or ')})`, pattern, pattern, pattern)
  }

  const from = `${scope.from} where ${conditions.join(' and ')} order by ${scope.order}`
  // An item may be forwarded more than once, so here the id of the forward goes along, too.
  return itemPage(call, from, values, call.text('dw1') === 'zhuanfa' ? 'forwards.id' : undefined)
}

/** The viewer's mark on an item: set by "add…", taken away by "del…". */
export const mark = (table: 'favourites' | 'likes', field: string) => (call: Call) => {
  const item = findItem(call, call.number(field))
  const user = call.actor()
  const adds = call.text('dw').startsWith('add')
  // Refuses whatever would change nothing: adding a mark that is there, or removing one that
  // isn't.
  if (adds === Boolean(has(call, table, user, item.id))) refuse('您已经操作过了')
  if (adds) {
    call.store.insert(table, { user_id: user, item_id: item.id, created_at: Date.now() })
  } else {
    call.store.run(`delete from ${table} where user_id = ? and item_id = ?`, user, item.id)
  }
  return done()
}

export const feed: Commands = {
  at_get_20161129: { getXinKuanFromAuser_ALL_GUANZHU: itemList },
  at_get: { getXinKuanFromAuser_ALL_GUANZHU: itemList, getSpSingleLine_0321: oneItem('spId') },

  at_new: {
    doLikeIt: mark('favourites', 'beiLikeSpid'),
    doLikeIt_20160531: mark('favourites', 'beiLikeSpid'),
    doZanIt: mark('likes', 'beiZanSpid'),

    // Sets a flag and keeps the row, which favourites and forwards still join.
    doDelIt(call) {
      const item = findItem(call, call.number('spId'))
      if (item.user_id !== call.actor()) refuse('这不是您发布的内容')
      call.store.update('items', item.id, { deleted: 1 })
      return done()
    },
  },

  at_0217: {
    // Moves the item up where lists are ordered by refreshed_at; favourites and forwards keep
    // their order.
    shuaxin_zhiding_sp(call) {
      const item = findOwnItem(call, call.number('spId'))
      call.store.update('items', item.id, { refreshed_at: Date.now() })
      return done({ msg: '已刷新，排在最前面了' })
    },
  },

  'at_new_1.3.5': {
    removeFromZhuanFaList(call) {
      // The user is part of the condition, so a forward of somebody else counts as not found.
      const { changes } = call.store.run(
        'delete from forwards where id = ? and user_id = ?',
        call.number('zf_id'),
        call.user().id,
      )
      return changes ? done({ msg: '已从转发列表移除' }) : refuse('没有找到这条转发')
    },
  },
}
