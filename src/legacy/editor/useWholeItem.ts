import { reactive, ref } from 'vue'
import { emptyForm, formOf } from '@/editor/form'
import { useSlots } from '@/pictures/useSlots'
import { numberToSend } from '@/server/price'
import { SLOTS, type SpDetailReply } from '@/server/records'

/** An item that is saved in one request, its pictures within it. */
export function useWholeItem() {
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

  return { form, pictures, mode, newSp, showEditSp, texts, labels }
}

export type WholeItem = ReturnType<typeof useWholeItem>
