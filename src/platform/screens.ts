import { type Component, inject, type InjectionKey, markRaw, shallowReactive, shallowRef } from 'vue'
import { holdBack } from './back'

/** What one screen says to another: `dt` names the command, the other fields are its arguments. */
export type Command = { dt?: string } & Record<string, unknown>

export type Animation = 'pop-in' | 'slide-in-right' | 'zoom-fade-out' | 'fade-in' | 'none'

/** What lies over a screen and catches its taps. */
export type Mask = 'none' | 'clear' | 'dim'

/** Where a screen stands in its parent, or on the phone, and what it stands on. Numbers are pixels. */
export interface ScreenStyle {
  top?: number | string
  bottom?: number | string
  left?: number | string
  width?: number | string
  height?: number | string
  background?: string
  /** "none": touches go through it to what lies below. */
  pointerEvents?: 'none'
}

/** "again": the tab that shows was tapped once more. */
type ScreenEvent = 'loaded' | 'close' | 'maskclick' | 'again'
type PageLoader = () => Promise<{ default: Component }>

const pages = new Map<string, PageLoader>()
const open = shallowReactive<Screen[]>([])
const launch = shallowRef<Screen>()
let made = 0

/** One page at work under an id. Lives from its creation to its closing, and all that it started ends with it. */
export class Screen {
  /** Tells apart two screens that bear one id one after the other. */
  readonly key = ++made
  readonly children = shallowReactive<Screen[]>([])
  /** What the view shows of the screen. */
  readonly look = shallowReactive({
    visible: false,
    animation: 'none' as Animation,
    duration: 0,
    order: 0,
    mask: 'none' as Mask,
  })
  /** What the user has picked on it. */
  picked: unknown
  private readonly life = new AbortController()
  private readonly listeners = new Map<ScreenEvent, Set<() => void>>()
  private commands: Command[] = []
  private answer: ((command: Command) => void) | undefined
  private isLoaded = false
  private ownBack: (() => void) | undefined
  private letGoOfBack: (() => void) | undefined

  constructor(
    readonly id: string,
    readonly page: string,
    /** The command that the screen was created with; unchanged for its whole life. */
    readonly args: Readonly<Command>,
    readonly style: ScreenStyle,
    readonly parent?: Screen,
  ) {
    markRaw(this)
  }

  /** Ends with the screen: hand it to whatever works on the screen's behalf. */
  get signal() {
    return this.life.signal
  }

  get isClosed() {
    return this.signal.aborted
  }

  show(animation: Animation = 'slide-in-right', duration = 250) {
    if (this.isClosed) return
    // Above the screens in view, and never so high that a dialog would lie below.
    const others = open.filter((screen) => screen !== this && screen.look.visible)
    const order = 1 + Math.max(0, ...others.map((screen) => screen.look.order))
    Object.assign(this.look, { animation, duration, order, visible: true })
    this.takeBack()
  }

  hide() {
    this.look.visible = false
    this.letGoOfBack?.()
  }

  close() {
    if (this.isClosed) return
    const leaves = this.look.visible && this.look.animation !== 'none'
    this.hide()
    for (const child of [...this.children]) child.close()
    this.life.abort()
    this.tell('close')
    // The view takes the screen out of the list once it has left the phone.
    if (!leaves) this.remove()
  }

  /** Closes a picker with its answer. */
  pick(answer: unknown) {
    this.picked = answer
    this.close()
  }

  remove() {
    const siblings = this.parent?.children ?? open
    const index = siblings.indexOf(this)
    if (index >= 0) siblings.splice(index, 1)
  }

  /** The back key, and every back button: the screen's own back action, or closing. */
  back() {
    if (this.ownBack) this.ownBack()
    else this.close()
  }

  /** Replaces what back does here. Without an argument the ordinary back holds again. */
  onBack(action?: () => void) {
    this.ownBack = action
    if (this.look.visible) this.takeBack()
  }

  private takeBack() {
    this.letGoOfBack?.()
    // At a tab, back is for the screen that it stands in; at the first screen, it leaves the app.
    const isLeft = (this.parent !== undefined || this === launch.value) && !this.ownBack
    this.letGoOfBack = isLeft ? undefined : holdBack(() => this.back(), (this.parent ?? this).look.order)
  }

  /** Sends a copy of the command; the screen handles it later, on its own. */
  fire(command: Command) {
    if (this.isClosed) return
    this.commands.push(copyOf(command))
    if (this.isLoaded) setTimeout(() => this.deliver())
  }

  /**
   * The commands that this page handles, by `dt`; one without it goes by the empty name. The command that created the
   * screen comes first and takes the same path; others go by "*", or are ignored where the page has none.
   */
  answers(table: Record<string, (command: Command) => void>) {
    this.answer = (command) => {
      const dt = String(command.dt ?? '')
      table[Object.hasOwn(table, dt) ? dt : '*']?.(command)
    }
  }

  /** The page is there: it gets its creation command, and what has come for it meanwhile. */
  loaded() {
    if (this.isLoaded) return
    this.isLoaded = true
    this.commands.unshift(copyOf(this.args))
    this.deliver()
    this.tell('loaded')
  }

  private deliver() {
    const waiting = this.commands
    this.commands = []
    for (const command of waiting) {
      if (!this.isClosed) attempt(this, () => this.answer?.(command))
    }
  }

  on(event: ScreenEvent, listener: () => void): () => void {
    const group = this.listeners.get(event) ?? new Set()
    this.listeners.set(event, group.add(listener))
    return () => group.delete(listener)
  }

  tell(event: ScreenEvent) {
    for (const listener of [...(this.listeners.get(event) ?? [])]) attempt(this, listener)
  }

  /** `setTimeout` and `setInterval` that end with the screen, or with the returned function. */
  after(ms: number, action: () => void): () => void {
    return this.whileOpen(setTimeout(action, ms), clearTimeout)
  }

  every(ms: number, action: () => void): () => void {
    return this.whileOpen(setInterval(action, ms), clearInterval)
  }

  private whileOpen<Timer>(timer: Timer, clear: (timer: Timer) => void) {
    const stop = () => clear(timer)
    if (this.isClosed) stop()
    this.signal.addEventListener('abort', stop, { once: true })
    return () => {
      this.signal.removeEventListener('abort', stop)
      stop()
    }
  }
}

interface NewScreen {
  id: string
  page: string
  style?: ScreenStyle
  args?: Command
  /** Makes it a view inside that screen instead of a screen of its own. */
  parent?: Screen
}

export const screens = {
  /** Makes the pages known, by the names that screens are opened with. */
  register(found: Record<string, PageLoader>) {
    for (const [name, load] of Object.entries(found)) pages.set(name, load)
  },

  has: (page: string) => pages.has(page),

  load: (page: string) => pages.get(page)?.(),

  /** Creates a hidden screen. One whose page doesn't exist opens as nothing: it is closed at once. */
  create({ id, page, style = {}, args = {}, parent }: NewScreen): Screen {
    const screen = new Screen(id, page, Object.freeze(copyOf(args)), style, parent)
    if (!launch.value) launch.value = screen
    if (parent || pages.has(page)) (parent?.children ?? open).push(screen)
    else queueMicrotask(() => screen.close())
    return screen
  },

  find(id: string): Screen | undefined {
    const all = open.flatMap((screen) => [screen, ...screen.children])
    return all.findLast((screen) => screen.id === id && !screen.isClosed)
  },

  /** Sends a command to the screen with that id; without such a screen it is dropped. */
  fire(id: string, command: Command) {
    this.find(id)?.fire(command)
  },

  /** The screen that the phone opened first. */
  get launch(): Screen | undefined {
    return launch.value
  },

  get open(): readonly Screen[] {
    return open
  },
}

export const screenKey: InjectionKey<Screen> = Symbol('screen')

/** The screen that this component belongs to. */
export function useScreen(): Screen {
  const screen = inject(screenKey)
  if (!screen) throw new Error('useScreen() outside of a screen')
  return screen
}

/** Sender and receiver share nothing; a field without a value is missing on arrival. */
function copyOf(command: Command): Command {
  return JSON.parse(JSON.stringify(command))
}

/** What goes wrong in one screen stays there. */
function attempt(screen: Screen, action: () => void) {
  try {
    action()
  } catch (error) {
    console.error(`Screen ${screen.id}:`, error)
  }
}
