/*
 * Lets merchants list, add, rename and delete their own labels. Labels are rows of `categories`,
 * and `item_categories` ties items to them. Renaming and deleting go through one lookup that
 * matches both the id and the signed-in user, and so refuse a label of somebody else.
 */
import { type Call, changed, type Commands, list, refuse } from './commands'

interface Category {
  id: number
  name: string
}

function findOwn(call: Call) {
  return (
    call.store.get<Category>(
      'select id, name from categories where id = ? and user_id = ?',
      call.number('fenlei_id'),
      call.user().id,
    ) ?? refuse('没有找到这个标签')
  )
}

/** The labels that a merchant sorts their own items by. */
export const categories: Commands = {
  at_new: {
    getUserLeiBie(call) {
      // A visitor names the merchant whose labels they want. Without that field, or with 0, the
      // labels are the asker's own, and only then is a session needed.
      const owner = call.number('viewUserId') || call.user().id
      const rows = call.store.all<Category>('select id, name from categories where user_id = ? order by id', owner)
      return changed(
        list(
          'wdlb',
          rows.map(({ id, name }) => ({ fenlei_id: id, fenlei_name: name })),
        ),
      )
    },

    newLeiBie(call) {
      const name = call.text('fenlei_name')
      return changed({
        fenlei_id: call.store.insert('categories', { user_id: call.user().id, name }),
        fenlei_name: name,
      })
    },

    updateLeiBie(call) {
      const name = call.text('fenlei_name')
      call.store.update('categories', findOwn(call).id, { name })
      return changed({ fenlei_name: name })
    },

    delLeiBie(call) {
      const { id } = findOwn(call)
      // The ties to items go along with the label, so that no item keeps pointing to one that is
      // gone.
      call.store.together(() => {
        call.store.run('delete from item_categories where category_id = ?', id)
        call.store.run('delete from categories where id = ?', id)
      })
      return changed()
    },
  },
}
