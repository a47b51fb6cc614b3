import { reactive } from 'vue'
import type { Option } from '@/pages'
import { actionSheet, prompt, showAlert1, toast } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'

interface Question {
  title: string
  placeholder?: string
}

/** A list of names that the user keeps on the server. Without a good answer its functions give nothing. */
export interface NameList<Entry extends Option = Option> {
  /** Tells its entries from those of the screen's other lists. */
  key?: string
  entries: { value: Entry[] }
  newestFirst?: boolean
  add: (name: string) => Promise<Entry | undefined>
  /** Gives the name as the server has it. */
  rename: (id: string, name: string) => Promise<string | undefined>
  /** `isGone` tells whether an earlier try has removed it. */
  remove: (id: string, isGone: () => Promise<boolean>) => Promise<unknown>
  words: { add: Question; /** The title of the sheet. */ manage: string; rename: Question }
}

/**
 * Lets the user keep lists of names. Answers come in any order, and a list may be loaded anew before one: each finds its
 * entry by the id, and makes no second one. `refresh` loads the lists, and gives whether the server has sent them.
 */
export function useNames(refresh: () => Promise<boolean>) {
  const { signal } = useScreen()
  const changing = reactive(new Set<string>())
  /** Whether the lists are known to be as the server has them. */
  let isCurrent = true

  /** Without a good answer it may have been changed all the same: the list tells, unless it gets no answer either. */
  async function change<Result>({ key = '' }: NameList, what: string, work: () => Promise<Result | undefined>) {
    changing.add(key + what)
    try {
      const result = await work()
      if (!result) isCurrent = await refresh()
      return result
    } finally {
      changing.delete(key + what)
    }
  }

  /** Asks for a name until there is one, or the user changes their mind. */
  async function askName(question: Question, value = ''): Promise<string | undefined> {
    for (;;) {
      const name = await prompt('', { ...question, value, signal })
      if (name !== '') return name
      await showAlert1('请输入名称')
    }
  }

  /** Adds the name, unless the list turns out to have got it from an earlier try. */
  async function addOnce<Entry extends Option>(list: NameList<Entry>, name: string) {
    const before = list.entries.value
    if (!isCurrent) isCurrent = await refresh()
    if (!isCurrent) return void toast('网络连接故障, 重新试一下')
    const found = list.entries.value.find((entry) => entry.name === name && !before.some(({ id }) => id === entry.id))
    return found ?? list.add(name)
  }

  async function add<Entry extends Option>(list: NameList<Entry>) {
    const name = await askName(list.words.add)
    const entry = name === undefined ? undefined : await change(list, 'new', () => addOnce(list, name))
    if (!entry || isIn(list, entry.id)) return entry
    const others = list.entries.value
    list.entries.value = list.newestFirst ? [entry, ...others] : [...others, entry]
    return entry
  }

  /** Asks what is to become of a name that the user has made: another name, or nothing any more. */
  async function manage(list: NameList, entry: Option) {
    const choice = await actionSheet(['编辑', '删除'], { title: list.words.manage, signal })
    if (choice === 0) await rename(list, entry)
    if (choice === 1) await remove(list, entry)
  }

  async function rename(list: NameList, { id, name: before }: Option) {
    const wanted = await askName({ placeholder: before, ...list.words.rename }, before)
    const name = wanted === undefined ? undefined : await change(list, id, () => list.rename(id, wanted))
    if (name) list.entries.value = list.entries.value.map((entry) => (entry.id === id ? { ...entry, name } : entry))
  }

  async function remove(list: NameList, { id }: Option) {
    const isGone = async () => (await refresh()) && !isIn(list, id)
    const isRemoved = await change(list, id, () => list.remove(id, isGone))
    if (isRemoved) list.entries.value = list.entries.value.filter((entry) => entry.id !== id)
  }

  return { add, manage, isChanging: (what: string) => changing.has(what) }
}

const isIn = ({ entries }: NameList, wanted: string) => entries.value.some(({ id }) => id === wanted)
