import { computed, reactive, shallowRef } from 'vue'
import { tellFact } from '@/facts'
import type { CommandsOf } from '@/pages'
import { publishPasses } from '@/pictures/compress'
import { pickPictures, preparePictures } from '@/pictures/pickPictures'
import { MOST_PICTURES } from '@/pictures/useFetchedPictures'
import { alert, showAlert1, toast, waiting } from '@/platform/dialogs'
import { newestOnly } from '@/platform/inTurn'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { numberToSend } from '@/server/price'
import type { Id, ItemKind } from '@/server/records'
import { oneAtATime } from '@/ui/oneAtATime'
import { noteSave } from './cutOffSave'
import { emptyForm, formOf, type ItemForm, newKey } from './form'
import { takePhotos } from './passedPhotos'
import { slotsOf, type Task } from './saveFields'
import { NOT_SAVED } from './saveItem'
import { savingOf } from './savingOf'
import { refusalOf } from './specRows'

type Commands = CommandsOf<'fabu_shangpin'>

const KINDS: Record<string, ItemKind> = { sp: '1', wa: '2', tw: '4' }

/** What publishes and edits an item of any kind: its form, its pictures, its save. */
export function useItemEditor({ showRow = () => {} }: { showRow?: (index: number) => void } = {}) {
  const screen = useScreen()
  const form = reactive<ItemForm>(emptyForm('1'))
  const task = shallowRef<Task>({ is: 'new' })
  let saving: ReturnType<typeof savingOf> | undefined
  const newestItem = newestOnly()
  /** Ends when another item takes this one's place. */
  let life = screen.signal

  const isOld = computed(() => task.value.is !== 'new')

  function start(filled: ItemForm, what: Task) {
    life = newestItem(screen.signal)
    task.value = what
    Object.assign(form, filled)
    saving = savingOf(form, what, screen.signal)
  }

  const commands = {
    newSp: ({ dw, paramsAddNew }: Commands['newSp']) =>
      start(emptyForm(KINDS[dw] ?? '1'), { is: 'new', permission: paramsAddNew }),

    showEditSp({ spId, spDataJson, addToMy, paramsAddNew }: Commands['showEditSp']) {
      const source = spDataJson.sp0.sp_id
      const what: Task =
        addToMy === 'no' ? { is: 'edit', item: spId } : { is: 'copy', permission: paramsAddNew, source }
      start(formOf(spDataJson), what)
    },

    async updateSelectedPhotoes({ photoStr }: Commands['updateSelectedPhotoes']) {
      const photos = await takePhotos(photoStr)
      const room = MOST_PICTURES - form.pictures.length
      await put(preparePictures(photos.slice(0, room), { passes: publishPasses, signal: life }))
    },
  }

  /** Pictures out of the camera or the gallery, as long as there is room; each as soon as it is ready. */
  const pick = (room: number, most = room) => pickPictures({ room, most, passes: publishPasses, signal: life })

  const addPictures = () => put(pick(MOST_PICTURES - form.pictures.length, MOST_PICTURES))

  async function put(files: AsyncIterable<File>) {
    for await (const file of files) {
      if (form.pictures.length < MOST_PICTURES) form.pictures.push({ key: newKey(), file })
    }
  }

  /** Whether the form can be saved. Otherwise the user has been told what is missing. */
  function isComplete(): boolean {
    const isEdit = task.value.is === 'edit'
    const isProduct = form.kind === '1'
    const [text, request] = form.kind === '4' ? [form.name, '请输入推文标题'] : [form.description, '请输入描述']
    const refusal = isProduct && refusalOf(form.rows)
    if (!text) void (isEdit ? alert : toast)(request)
    else if (isProduct && !form.pictures.length) void (isEdit ? showAlert1 : toast)('需要选择一张商品图片')
    else if (refusal) {
      toast(refusal.reason)
      showRow(refusal.index)
    } else return true
    return false
  }

  /** Whether any picture comes from this phone. */
  const hasPhotos = () => slotsOf(form).some((picture) => picture?.file)

  const [save, isSaving] = oneAtATime(async () => {
    // The field that is still being typed into tells what it holds when it is left. An iPhone's tap doesn't leave it.
    ;(document.activeElement as HTMLElement | null)?.blur()
    const isEdit = task.value.is === 'edit'
    if (!isComplete()) return

    const wait = waiting(isEdit ? '图片更新中' : '正在保存', screen.signal, { backCloses: false })
    // Nobody is no other author: whoever has left the login without signing in may be the one before.
    const author = store.get('userId') || saving?.author
    if (!saving || (!isEdit && saving.author !== author)) saving = takeOver()
    const saved = await noteSave(form.kind, hasPhotos(), life, saving.save).finally(wait.close)
    if (saved?.isDone) finish()
    else if (saved !== NOT_SAVED) tellLists()
  })

  /** Makes it the item of whoever has signed in since. They need keys of their own, and every picture anew. */
  function takeOver() {
    for (const picture of slotsOf(form)) if (picture?.file) picture.address = picture.storedAs = undefined
    return savingOf(form, { ...task.value, permission: undefined }, screen.signal, saving?.lookForLast)
  }

  function finish() {
    const { is } = task.value
    if (is === 'edit') tellTexts(task.value.item)
    // First: a list that is in view by then loads without a word of failure.
    screen.close()
    tellLists()
    // Last, since that list may say that its search has ended.
    if (hasPhotos()) toast(is === 'new' ? '发布成功 ' : '更新成功 ')
    else toast(is === 'edit' ? '更新成功' : '保存成功')
  }

  /** Whoever forwards the item before the server is heard sends these, and not the old ones. */
  function tellTexts(id: Id) {
    const price = form.kind === '1' && { sp_price: numberToSend((form.rows[0] ?? form).price) }
    tellFact('itemChanged', { id, now: { sp_name: form.name, sp_desc: form.description, ...price } })
  }

  function tellLists() {
    if (task.value.is === 'edit') tellFact('itemChanged', { id: task.value.item })
    else tellFact('itemPublished', {})
  }

  return { form, task, isOld, commands, pick, addPictures, save, isSaving }
}
