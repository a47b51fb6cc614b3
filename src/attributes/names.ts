import { actionSheet, prompt, showAlert1 } from '@/platform/dialogs'

interface Question {
  title: string
  placeholder?: string
  /** The name to begin with. */
  value?: string
  signal?: AbortSignal
}

/** Asks for a name until there is one, or the user changes their mind. */
export async function askName({ title, ...question }: Question): Promise<string | undefined> {
  for (;;) {
    const name = await prompt('', { title, ...question })
    if (name !== '') return name
    await showAlert1('请输入名称')
  }
}

interface Managed extends Question {
  /** The sheet's title. */
  sheet: string
  value: string
  rename: (name: string) => unknown
  remove: () => unknown
}

/** Asks what is to become of a name that the user has made: another name, or nothing any more. */
export async function manageName({ sheet, rename, remove, ...question }: Managed) {
  const choice = await actionSheet(['编辑', '删除'], { title: sheet, signal: question.signal })
  if (choice === 1) await remove()
  if (choice !== 0) return
  const name = await askName(question)
  if (name !== undefined) await rename(name)
}
