import { type Component, markRaw, reactive, shallowReactive } from 'vue'
import ActionSheet from './ActionSheet.vue'
import { holdBack } from './back'
// Not fetched when they are needed: much of what they say is that there is no network.
import MessageBox from './MessageBox.vue'

interface Notice {
  key: number
  text: string
}

interface Wait {
  key: number
  title: string
  /** What a tap does; mostly nothing. */
  tap?: () => void
  /** Nothing runs any more. */
  isOver?: boolean
}

interface Question {
  key: number
  component: Component
  props: Record<string, unknown>
  answer: (value: unknown) => void
  letGoOfBack: () => void
}

/** What `DialogHost` shows. */
export const shown = {
  notices: shallowReactive<Notice[]>([]),
  waits: reactive<Wait[]>([]),
  questions: shallowReactive<Question[]>([]),
  /** Questions that wait below a screen. */
  aside: shallowReactive<Question[]>([]),
}

let made = 0

function drop(list: { key: number }[], key: number) {
  const index = list.findIndex((entry) => entry.key === key)
  if (index >= 0) list.splice(index, 1)
}

/** A short message that goes by itself. The newest takes the place of the one before. */
export function toast(text: string, ms = 2000) {
  if (!text) return
  const key = ++made
  shown.notices.splice(0, shown.notices.length, { key, text })
  setTimeout(() => drop(shown.notices, key), ms)
}

export interface Waiting {
  /** Ends when the phone is uncovered, however that comes. */
  signal: AbortSignal
  title(text: string): void
  /** Shows how it has ended, for a moment or until a tap, and closes. Gives when the user can go on. */
  end(text: string, ms: number): Promise<void>
  /** Gives whether the user has waited until now. */
  close(): boolean
}

/**
 * Covers the phone while something runs that the user has to wait for. Closes with the signal, too. Back uncovers the
 * phone, and so does a tap where `tapCloses`; what runs goes on. Without `backCloses` the user has to wait to the end.
 */
export function waiting(title: string, signal?: AbortSignal, { tapCloses = false, backCloses = true } = {}): Waiting {
  const key = ++made
  const cover = new AbortController()
  const find = () => shown.waits.find((entry) => entry.key === key)
  const close = () => {
    const isThere = find() !== undefined
    drop(shown.waits, key)
    letGoOfBack()
    cover.abort()
    return isThere
  }
  const letGoOfBack = holdBack(backCloses ? close : () => {})
  shown.waits.push({ key, title, tap: tapCloses ? close : undefined })
  if (signal?.aborted) close()
  signal?.addEventListener('abort', close, { once: true })
  return {
    signal: cover.signal,
    title(text) {
      const wait = find()
      if (wait) wait.title = text
    },
    async end(text, ms) {
      const wait = find()
      // Whoever has uncovered the phone is told all the same, unless they have left.
      if (!wait) return signal?.aborted ? undefined : toast(text)
      Object.assign(wait, { title: text, tap: close, isOver: true })
      setTimeout(close, ms)
      await new Promise((resolve) => cover.signal.addEventListener('abort', resolve))
    },
    close,
  }
}

/** A component that emits `answer`. */
type Dialog = new () => { $props: { onAnswer?: (answer: never) => unknown } }
type PropsOf<Asked extends Dialog> = InstanceType<Asked>['$props']
type AnswerOf<Asked extends Dialog> = Parameters<NonNullable<PropsOf<Asked>['onAnswer']>>[0]

/**
 * Shows a component over the phone until it emits `answer`, and gives that answer. Back, and a signal that ends,
 * answer with `undefined`.
 */
export function ask<Asked extends Dialog>(component: Asked, props: PropsOf<Asked>, signal?: AbortSignal) {
  return new Promise<AnswerOf<Asked> | undefined>((resolve) => {
    const key = ++made
    const answer = (value?: unknown) => {
      drop(shown.questions, key)
      drop(shown.aside, key)
      question.letGoOfBack()
      resolve(value as AnswerOf<Asked>)
    }
    const question = { key, component: markRaw(component), props, answer, letGoOfBack: holdBack(answer) }
    if (signal?.aborted) return answer()
    signal?.addEventListener('abort', () => answer(), { once: true })
    shown.questions.push(question)
  })
}

/** Lets a screen come before all that is being asked. The returned function brings it back as it was left. */
export function putQuestionsAside(): () => void {
  const questions = shown.questions.splice(0)
  for (const question of questions) question.letGoOfBack()
  shown.aside.push(...questions)
  return () => {
    for (const question of questions.filter((one) => shown.aside.includes(one))) {
      drop(shown.aside, question.key)
      question.letGoOfBack = holdBack(() => question.answer(undefined))
      shown.questions.push(question)
    }
  }
}

export let isUnasked = false

/** Shows what comes up by itself: it ends nothing that the user awaits. */
export function showUnasked<Shown>(show: () => Shown): Shown {
  isUnasked = true
  try {
    return show()
  } finally {
    isUnasked = false
  }
}

interface Box {
  title?: string
  signal?: AbortSignal
}

/**
 * Gives true when the button was tapped, false when the alert was left in another way. It only tells something: whoever
 * has read it is where they were.
 */
export async function alert(text: string, { title = '', button = '确定' } = {}) {
  return (await showUnasked(() => ask(MessageBox, { title, text, buttons: [button] }))) === 0
}

export const showAlert1 = (text: string) => alert(text, { title: '提示' })
export const showMyAlert1 = (text: string) => alert(text, { title: '提示', button: 'OK' })

/** Gives the index of the tapped button, -1 when the question was left without one. */
export async function confirm(text: string, buttons: string[], { title = '', signal }: Box = {}) {
  return Number((await ask(MessageBox, { title, text, buttons }, signal)) ?? -1)
}

/** Gives the typed text, or undefined when the user changed their mind. */
export function prompt(
  text: string,
  { title = '', value = '', placeholder = '', signal }: Box & { value?: string; placeholder?: string } = {},
) {
  const props = { title, text, buttons: ['取消', '确定'], input: { value, placeholder } }
  return ask(MessageBox, props, signal) as Promise<string | undefined>
}

/** Gives the index of the tapped entry, -1 for "取消", a tap beside the sheet and back. */
export async function actionSheet(
  entries: string[],
  { title = '', cancel = '取消', signal }: Box & { cancel?: string } = {},
) {
  return (await ask(ActionSheet, { title, entries, cancel }, signal)) ?? -1
}
