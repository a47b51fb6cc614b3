import { reactive, ref } from 'vue'
import { emptyForm, formOf } from '@/editor/form'
import { isAlike, rememberPublished } from '@/editor/published'
import { tellFact } from '@/facts'
import { useSlots } from '@/pictures/useSlots'
import { RequestFailed } from '@/platform/http'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import type { Upload } from '@/platform/transfer'
import { type Id, SLOTS, type SpDetailReply, type SpRecord } from '@/server/records'
import { sendForm, UploadRefused } from '@/server/upload'

type Sent = Record<string, string>

/** Whether the record is what was sent, as far as lists show it. Its price may come back in another form. */
const isSame = (item: SpRecord, sent: Sent, isBlind: boolean) => {
  const { sp_name, sp_desc, sp_tags } = sent
  const spImgCount = SLOTS.filter((slot) => `sp_detail_pic${slot}` in sent).length
  return !isBlind && isAlike(item, { sp_name, sp_desc, sp_tags, spImgCount })
}

/** An item that is saved in one request, its pictures within it. */
export function useWholeItem() {
  const screen = useScreen()
  const form = reactive(emptyForm('1'))
  const pictures = useSlots({ full: '最多选择9张商品图片' })
  /** The command that the form has been opened with. */
  const mode = ref<'' | 'newSp' | 'showEditSp'>('')
  /** The item that a save changes. A new one has none, until an earlier try turns out to have published it. */
  let stored: Id | undefined
  /** Whether the form began as a new one. */
  let isNew = true
  let lookForLast = rememberPublished(isSame)

  function fill(reply?: SpDetailReply, id?: Id) {
    const item = reply?.sp0
    // Posts have a price as well. Nobody sees it, and it goes back as it came.
    Object.assign(form, reply ? formOf(reply) : emptyForm('1'), { price: String(item?.sp_price ?? '') })
    pictures.show(SLOTS.map((slot) => item?.[`sp_detail_pic${slot}_720`]))
    stored = id
    isNew = id === undefined
    lookForLast = rememberPublished(isSame)
  }
  fill()

  function newSp() {
    mode.value = 'newSp'
    fill()
  }

  /** Begins with another item, or changes the one with that id. */
  function showEditSp(detail: SpDetailReply, id?: Id) {
    mode.value = 'showEditSp'
    fill(detail, id)
  }

  /** Whether the server may have got any of it: without an answer, too. */
  let isSent = false
  // Not before: a list that is in view by then loads without a word of failure, so that "发布成功" can be read.
  screen.on('close', () => {
    if (!isSent) return
    if (isNew) tellFact('itemPublished', {})
    else tellFact('itemChanged', { id: stored! })
  })

  function submit(command: 'addShangPin' | 'addWenzhang' | 'updateWenzhang', parts: Sent, options: Upload) {
    const answer = sendForm(command, parts, options)
    answer.then(
      () => (isSent = true),
      (error) => (isSent ||= !(error instanceof UploadRefused)),
    )
    return answer
  }

  /** Sends the form with the fields of its own that the editor adds. */
  async function save(command: 'addShangPin' | 'addWenzhang', own: Sent, options: Upload) {
    const fields = {
      // The kind of a post comes first, a product's own categories last.
      ...(command === 'addWenzhang' && own),
      sp_name: form.name,
      sp_desc: form.description,
      sp_price: form.price,
      userToken: String(store.get('userToken')),
      sp_leibie: form.category,
      sp_tags: form.tags,
      ...own,
    }
    if (stored === undefined) {
      const item = { ...(await pictures.contents()), dt: command, ...fields }
      const last = await lookForLast()
      if (!last) throw new RequestFailed('nobody says whether it is there')
      const arrived = last.arrived.at(-1)
      if (!arrived) return last.attempt(item, () => submit(command, item, options))
      stored = arrived.row.sp_id
      if (JSON.stringify(arrived.sent) === JSON.stringify(item)) return
    }
    const { userToken, ...others } = fields
    const changed = { dt: 'updateWenzhang', wz: '', dealSpId: String(stored), ...others, userToken }
    return submit('updateWenzhang', { ...(await pictures.changes()), ...changed }, options)
  }

  return { form, pictures, mode, newSp, showEditSp, save }
}

export type WholeItem = ReturnType<typeof useWholeItem>
