import { ask } from '@/platform/dialogs'
import PickerSheet from './PickerSheet.vue'

export interface Choice {
  value: string
  text: string
  children?: Choice[]
}

interface Picking {
  title?: string
  /** The values to begin with, one for each level. */
  chosen?: string[]
  signal?: AbortSignal
}

/**
 * Lets the user choose from a list on wheels: one wheel for each level where the choices have children, or one for each
 * list where there are several. Gives the choice of each, or nothing when the user changed their mind. Behind a choice
 * without children no other one follows.
 */
export const pickFrom = (columns: Choice[] | Choice[][], { title = '', chosen = [], signal }: Picking = {}) =>
  ask(PickerSheet, { title, columns, chosen }, signal) as Promise<Choice[] | undefined>
