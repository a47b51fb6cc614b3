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
import type { ItemKind } from '@/server/records'
import { oneAtATime } from '@/ui/oneAtATime'
import { emptyForm, formOf, type ItemForm, newKey } from './form'
import { takePhotos } from './passedPhotos'
import { checkIfCanAddNew } from './publishing'
import { slotsOf, type Task } from './saveFields'
import { findArrived, saveItem } from './saveItem'
import { refusalOf } from './specRows'

type Commands = CommandsOf<'fabu_shangpin'>

const KINDS: Record<string, ItemKind> = { sp: '1', wa: '2', tw: '4' }

/** What publishes and edits an item of any kind: its form, its pictures, its save. */
export function useItemEditor({ showRow = () => {} }: { showRow?: (index: number) => void } = {}) {
  const screen = useScreen()
  const form = reactive<ItemForm>(emptyForm('1'))
  const task = shallowRef<Task>({ is: 'new' })
  /** Stands there since a save that has left pictures behind. The next one changes it, instead of making a twin. */
  let unfinished: string | undefined
  /** Whose item it is going to be. */
  let author = store.get('userId')
  const newestItem = newestOnly()
  /** Ends when another item takes this one's place. */
  let life = screen.signal

  const isOld = computed(() => task.value.is !== 'new')

  function start(filled: ItemForm, what: Task) {
    life = newestItem(screen.signal)
    unfinished = undefined
    author = store.get('userId')
    task.value = what
    Object.assign(form, filled)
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
    else if (refusal) refuseRow(refusal)
    else return true
    return false
  }

  function refuseRow({ index, reason }: { index: number; reason: string }) {
    toast(reason)
    showRow(index)
  }

  const [save, isSaving] = oneAtATime(async () => {
    // The field that is still being typed into tells what it holds when it is left. An iPhone's tap doesn't leave it.
    ;(document.activeElement as HTMLElement | null)?.blur()
    const isEdit = task.value.is === 'edit'
    if (!isComplete()) return

    const wait = waiting(isEdit ? '图片更新中' : '正在保存', screen.signal, { backCloses: false })
    try {
      if (!(await hasPermission())) return
      if (unfinished && !(await findArrived(unfinished, form, screen.signal))) return
      const what: Task = unfinished ? { is: 'edit', item: unfinished } : task.value
      const { id, isDone, isRefused } = await saveItem(form, what, screen.signal)
      if (id) {
        unfinished = id
        keepTags()
      }
      if (isDone) finish()
      else if (!isRefused) tellLists()
    } finally {
      wait.close()
    }
  })

  /** The server has the tags now: only a further change is one. */
  function keepTags() {
    for (const tags of Object.values(form.systemTags)) tags.idsBefore = tags.ids
  }

  /**
   * A new item goes with the keys that the server has given for it: when its answer is lost, the next save changes it
   * instead of making a twin. Some openers bring none, and whoever has signed in since needs their own.
   */
  async function hasPermission(): Promise<boolean> {
    const what = task.value
    const isSameUser = author === store.get('userId')
    if (what.is === 'edit' || (what.permission?.canKeyT && isSameUser)) return true
    const permission = await checkIfCanAddNew(screen.signal)
    if (!permission) return false
    task.value = { ...what, permission }
    if (!isSameUser) forgetArrived()
    author = store.get('userId')
    return true
  }

  /** Another user's item gets every picture anew. */
  function forgetArrived() {
    unfinished = undefined
    for (const picture of slotsOf(form)) if (picture?.file) picture.address = picture.storedAs = undefined
  }

  function finish() {
    const { is } = task.value
    const hasNewPictures = slotsOf(form).some((picture) => picture?.file)
    if (hasNewPictures) toast(is === 'new' ? '发布成功 ' : '更新成功 ')
    else toast(is === 'edit' ? '更新成功' : '保存成功')
    tellLists()
    screen.close()
  }

  function tellLists() {
    if (task.value.is === 'edit') tellFact('itemChanged', { id: task.value.item })
    else tellFact('itemPublished', {})
  }

  return { form, task, isOld, commands, pick, addPictures, save, isSaving }
}
