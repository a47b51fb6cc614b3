import { type Screen, screens, useScreen } from '@/platform/screens'
import { type AnswerOf, type CommandsOf, type PageName, pages, type ScreenOptions } from './pages'

type Dt<Name extends PageName> = keyof CommandsOf<Name> & string

/** Shows the page's screen and tells it the command; creates the screen first when there is none. */
export function openPage<Name extends PageName, Command extends Dt<Name>>(
  name: Name,
  dt: Command,
  fields: CommandsOf<Name>[Command],
  options: ScreenOptions = {},
): Screen {
  const { id = name, animation = 'pop-in', duration = 300, style }: ScreenOptions = { ...pages[name], ...options }
  const command = { ...fields, dt }
  // A tab of that name stays in its place: the page opens beside it.
  const existing = screens.open.findLast((screen) => screen.id === id && !screen.isClosed)
  existing?.fire(command)
  const screen = existing ?? screens.create({ id, page: name, style, args: command })
  screen.show(animation, duration)
  return screen
}

/** Tells the page's screen something, wherever it is; `id` where it bears another than usual. Without one it is dropped. */
export function tellPage<Name extends PageName, Command extends Dt<Name>>(
  name: Name,
  dt: Command,
  fields: CommandsOf<Name>[Command],
  id: string = (pages[name] as ScreenOptions).id ?? name,
) {
  screens.fire(id, { ...fields, dt })
}

/** Opens a picker and gives what the user has picked there, or nothing when they changed their mind. */
export async function askPage<Name extends PageName, Command extends Dt<Name>>(
  name: Name,
  dt: Command,
  fields: CommandsOf<Name>[Command],
  { signal, ...options }: ScreenOptions & { signal?: AbortSignal } = {},
): Promise<AnswerOf<Name> | undefined> {
  const screen = openPage(name, dt, fields, options)
  signal?.addEventListener('abort', () => screen.close(), { once: true })
  return new Promise((resolve) => screen.on('close', () => resolve(screen.picked as AnswerOf<Name> | undefined)))
}

/** What this page does at each command that the table of pages gives it. Its creation command comes first. */
export function useCommands<Name extends PageName>(
  _name: Name,
  handlers: { [Command in Dt<Name>]: (fields: CommandsOf<Name>[Command]) => void },
) {
  useScreen().answers(handlers as unknown as Parameters<Screen['answers']>[0])
}

/** Gives the picker's answer and closes it. */
export function usePick<Name extends PageName>(_name: Name): (answer: AnswerOf<Name>) => void {
  const screen = useScreen()
  return (answer) => screen.pick(answer)
}

/** What this page was opened with, where that never changes; `_dt` where only one of its commands opens it. */
export const useOpening = <Name extends PageName, Command extends Dt<Name> = Dt<Name>>(_name: Name, _dt?: Command) =>
  useScreen().args as unknown as Readonly<CommandsOf<Name>[Command]>
