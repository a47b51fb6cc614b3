import { reactive } from 'vue'
import { actionSheet, prompt, showAlert1 } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'

interface Question {
  title: string
  placeholder?: string
  /** The name to begin with. */
  value?: string
}

interface Managed extends Question {
  /** The sheet's title. */
  sheet: string
  value: string
  rename: (name: string) => Promise<unknown>
  remove: () => Promise<unknown>
}

/** Lets the user make names of their own, and manage them. `isChanging`: what a button belongs to is on its way to the server. */
export function useNames() {
  const { signal } = useScreen()
  const changing = reactive(new Set<unknown>())

  async function change(what: unknown, work: () => Promise<unknown>) {
    changing.add(what)
    await work().finally(() => changing.delete(what))
  }

  /** Asks for a name until there is one, or the user changes their mind. */
  async function askName(question: Question): Promise<string | undefined> {
    for (;;) {
      const name = await prompt('', { ...question, signal })
      if (name !== '') return name
      await showAlert1('请输入名称')
    }
  }

  async function enterName(what: unknown, question: Question, save: (name: string) => Promise<unknown>) {
    const name = await askName(question)
    if (name !== undefined) await change(what, () => save(name))
  }

  /** Asks what is to become of a name that the user has made: another name, or nothing any more. */
  async function manageName(what: unknown, { sheet, rename, remove, ...question }: Managed) {
    const choice = await actionSheet(['编辑', '删除'], { title: sheet, signal })
    if (choice === 0) await enterName(what, question, rename)
    if (choice === 1) await change(what, remove)
  }

  return { isChanging: (what: unknown) => changing.has(what), enterName, manageName }
}
