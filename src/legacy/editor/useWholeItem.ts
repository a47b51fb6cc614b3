import { reactive, ref } from 'vue'
import { emptyForm, formOf } from '@/editor/form'
import { useSlots } from '@/pictures/useSlots'
import { store } from '@/platform/store'
import { numberToSend } from '@/server/price'
import { recordsOf, SLOTS, type SpDetailReply, type SpRecord } from '@/server/records'
import { useSend } from '@/server/send'

/** An item that is saved in one request, its pictures within it. */
export function useWholeItem() {
  const send = useSend()
  const form = reactive(emptyForm('1'))
  const pictures = useSlots({ full: '最多选择9张商品图片' })
  /** The command that the form has been opened with. */
  const mode = ref<'' | 'newSp' | 'showEditSp'>('')

  function fill(reply?: SpDetailReply) {
    const item = reply?.sp0
    // Posts have a price as well. Nobody sees it, and it goes back as it came.
    Object.assign(form, reply ? formOf(reply) : emptyForm('1'), { price: String(item?.sp_price ?? '') })
    pictures.show(SLOTS.map((slot) => item?.[`sp_detail_pic${slot}_720`]))
  }
  fill()

  function newSp() {
    mode.value = 'newSp'
    fill()
  }

  function showEditSp({ spDataJson }: { spDataJson: SpDetailReply }) {
    mode.value = 'showEditSp'
    fill(spDataJson)
  }

  const texts = () => ({ sp_name: form.name, sp_desc: form.description, sp_price: numberToSend(form.price) })
  const labels = () => ({ sp_leibie: form.category, sp_tags: form.tags })

  /** Whether the user's newest item is the one in the form; nothing when the server doesn't say. */
  async function isPublished() {
    const asked = { page: 0, userId: String(store.get('userId')) }
    const reply = await send('getWode_shangPin', asked, { refused: false, failed: false })
    if (!reply) return
    const [newest] = recordsOf(reply, 'sp')
    return Object.entries(texts()).every(([name, text]) => (newest?.[name as keyof SpRecord] ?? '') === text)
  }

  return { form, pictures, mode, newSp, showEditSp, texts, labels, isPublished }
}

export type WholeItem = ReturnType<typeof useWholeItem>
