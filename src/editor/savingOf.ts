import { toast } from '@/platform/dialogs'
import { store } from '@/platform/store'
import type { Id } from '@/server/records'
import type { ItemForm } from './form'
import { isAlike, isNewOne, rememberPublished } from './published'
import { checkIfCanAddNew } from './publishing'
import type { Task } from './saveFields'
import { findArrived, NOT_SAVED, type Saved, saveItem } from './saveItem'

/**
 * Saves one item for one author, as often as they like: it is published once, whatever gets lost. `lookForLast` goes on to
 * the next author's: the one before may come back.
 */
export function savingOf(
  form: ItemForm,
  task: Task,
  signal: AbortSignal,
  // A copy has the number of its source.
  lookForLast = rememberPublished(task.is === 'copy' ? isAlike : isNewOne),
) {
  const author = store.get('userId')
  /** The item that a save changes. A new one has none, until an earlier save turns out to have published it. */
  let stored: Id | undefined = task.is === 'edit' ? task.item : undefined
  let { permission } = task
  /** Its first answer, asked for while the user writes: no save has to wait for that. */
  let ahead = task.is === 'edit' ? undefined : lookForLast()

  async function save(): Promise<Saved | undefined> {
    const saved = await (stored === undefined ? publish() : change(stored))
    if (saved?.id) {
      stored = saved.id
      // The server has the tags now: only a further change is one.
      for (const tags of Object.values(form.systemTags)) tags.idsBefore = tags.ids
    }
    return saved
  }

  function send(what: Task) {
    const failed = task.is === 'edit' ? '更新失败' : '添加失败1'
    return saveItem(form, what, { failed, signal })
  }

  async function change(item: Id) {
    const isKnown = await findArrived(item, form, signal)
    return isKnown ? send({ is: 'edit', item }) : NOT_SAVED
  }

  /** Makes a new item, unless an earlier try has done so whose answer was lost: then it changes that one. */
  async function publish() {
    const last = await (ahead ?? lookForLast())
    ahead = undefined
    if (!last) {
      toast('网络连接故障, 重新试一下')
      return NOT_SAVED
    }
    stored = last.arrived.at(-1)?.row.sp_id
    if (stored !== undefined) return change(stored)
    // Some openers bring no keys.
    const keys = permission ?? (await checkIfCanAddNew(signal))
    if (!keys) return NOT_SAVED
    // The server need not take them a second time.
    permission = undefined
    const sent = { doc_type: form.kind, sp_bianhao: form.number, sp_name: form.name, sp_desc: form.description }
    return last.attempt(sent, () => send({ ...task, permission: keys }))
  }

  return { author, lookForLast, save }
}
