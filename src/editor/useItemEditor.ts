import { computed, reactive, ref, shallowRef } from 'vue'
import type { CommandsOf } from '@/pages'
import { publishPasses } from '@/pictures/compress'
import { pickPictures } from '@/pictures/pickPictures'
import { MOST_PICTURES } from '@/pictures/useFetchedPictures'
import { alert, toast, waiting } from '@/platform/dialogs'
import { showAlert1 } from '@/platform/log'
import { screens, useScreen } from '@/platform/screens'
import { isEmptyString } from '@/platform/values'
import type { ItemKind } from '@/server/records'
import { oneAtATime } from '@/ui/oneAtATime'
import { emptyForm, formOf, type ItemForm, type ItemPicture, newKey } from './form'
import { checkIfCanAddNew } from './publishing'
import type { Task } from './saveFields'
import { saveItem } from './saveItem'
import { refusalOf } from './specRows'

type Commands = CommandsOf<'fabu_shangpin'>

const KINDS: Record<string, ItemKind> = { sp: '1', wa: '2', tw: '4' }

/** What publishes and edits an item of any kind: its form, its pictures, its save. */
export function useItemEditor() {
  const screen = useScreen()
  const form = reactive<ItemForm>(emptyForm('1'))
  const task = shallowRef<Task>({ is: 'new' })
  const opener = ref('')
  /** A new item whose pictures did not all arrive: it exists, and the next save changes it. */
  let stored: string | undefined
  let intake = new AbortController()

  const isOld = computed(() => task.value.is !== 'new')

  function start(filled: ItemForm, what: Task, fromWebviewId = '') {
    intake.abort()
    intake = new AbortController()
    stored = undefined
    task.value = what
    opener.value = isEmptyString(fromWebviewId) ? '' : fromWebviewId
    Object.assign(form, filled)
  }

  const commands = {
    newSp: ({ dw, fromWebviewId, paramsAddNew }: Commands['newSp']) =>
      start(emptyForm(KINDS[dw] ?? '1'), { is: 'new', permission: paramsAddNew }, fromWebviewId),

    showEditSp({ spId, spDataJson, addToMy, paramsAddNew, fromWebviewId }: Commands['showEditSp']) {
      const source = spDataJson.sp0.sp_id
      const what: Task =
        addToMy === 'no' ? { is: 'edit', item: spId } : { is: 'copy', permission: paramsAddNew, source }
      start(formOf(spDataJson), what, fromWebviewId)
    },
  }

  /** Pictures out of the camera or the gallery, as long as there is room; each as soon as it is ready. */
  async function* pick(room: number, most = room): AsyncGenerator<ItemPicture> {
    const signal = AbortSignal.any([intake.signal, screen.signal])
    for await (const file of pickPictures({ room, most, passes: publishPasses, signal })) yield { key: newKey(), file }
  }

  async function addPictures() {
    for await (const picture of pick(MOST_PICTURES - form.pictures.length, MOST_PICTURES)) {
      if (form.pictures.length < MOST_PICTURES) form.pictures.push(picture)
    }
  }

  function whatIsMissing() {
    if (form.kind === '4') return form.name ? undefined : '请输入推文标题'
    if (!form.description) return '请输入描述'
    if (form.kind === '1') return form.pictures.length ? refusalOf(form.rows) : '需要选择一张商品图片'
  }

  const [save, isSaving] = oneAtATime(async () => {
    const isEdit = task.value.is === 'edit'
    const missing = whatIsMissing()
    if (missing) return void (isEdit ? alert(missing) : toast(missing))
    if (!(await hasPermission())) return

    const wait = waiting(isEdit ? '图片更新中' : '正在保存', screen.signal, { backCloses: false })
    try {
      const what: Task = stored ? { is: 'edit', item: stored } : task.value
      const { id, isDone } = await saveItem(form, what, wait, screen.signal)
      if (id && !isEdit) stored = id
      if (isDone) finish()
    } finally {
      wait.close()
    }
  })

  /**
   * A new item goes with the keys that the server has given for it: when its answer is lost, the next save changes it
   * instead of making a twin. Some openers bring none.
   */
  async function hasPermission(): Promise<boolean> {
    const what = task.value
    if (what.is === 'edit' || what.permission?.canKeyT) return true
    const permission = await checkIfCanAddNew(screen.signal)
    if (!permission) return false
    if (permission.canAddNew !== 'yes') {
      showAlert1(permission.msg)
      return false
    }
    task.value = { ...what, permission }
    return true
  }

  /** Tells the list behind, unless the item is a copy: that one shows another shop. */
  function finish() {
    const { is } = task.value
    const hasNewPictures = [...form.pictures, ...form.paragraphs.map(({ picture }) => picture)].some((one) => one?.file)
    if (hasNewPictures) toast(is === 'new' ? '发布成功 ' : '更新成功 ')
    else toast(is === 'edit' ? '更新成功' : '保存成功')

    const list = opener.value || 'tab-kanxinkuan'
    if (task.value.is === 'edit') screens.fire(list, { dt: 'refreshSpLine', spId: String(task.value.item) })
    if (task.value.is === 'new') {
      const kind = opener.value ? { doc_type_after_add: form.kind } : {}
      screens.fire(list, { dt: 'refreshNowX_fromFaBu', dw: 'zuixin', dw1: 'wode', ...kind })
    }
    screen.close()
  }

  return { form, task, isOld, commands, pick, addPictures, save, isSaving }
}

export type ItemEditor = ReturnType<typeof useItemEditor>
