/** Moves the line below a row of tabs, which are found by their ids. */
import './nav.css'
import { ownElement } from '@/legacy/elements'

/** Selects one of these tabs. One that is missing ends it. */
function select(selected: string, ids: string[]) {
  for (const id of ids) {
    const tab = ownElement(`#${id}`)
    if (!tab) return
    tab.classList.toggle('currentNavUnderline', id === selected)
    tab.classList.toggle('currentNavUnderline_', id !== selected)
  }
}

const TABS = ['menu1_a', 'menu2_a', 'menu3_a']

export function changeMenuTabOnly(id: string) {
  if (TABS.includes(id)) select(id, TABS)
}

/** For tabs that are called `start`, their number, `end`: selects number `selected` of `count`. */
export function changeMenuTabOnly_x(
  start: string,
  end: string,
  selected: number | string,
  _selectedStyle: string,
  count: number | string,
  _otherStyle?: string,
) {
  const idOf = (tab: number | string) => `${start}${tab}${end}`
  select(
    idOf(selected),
    Array.from({ length: Number(count) }, (_, index) => idOf(index + 1)),
  )
}

const show = (id: string, isShown: boolean) => {
  const element = ownElement(`#${id}`)
  if (element) element.style.display = isShown ? 'block' : 'none'
}

/** Shows what the tab stands for, too. The third has nothing. */
export function changeMenuTabGuang(id: string) {
  if (!TABS.includes(id)) return
  select(id, TABS)
  show('shangPinKuDiv', id === 'menu1_a')
  show('pinPaiGuanDiv', id === 'menu2_a')
}

/** Shows a hidden element, or hides it. Gives whether it shows now. */
function toggle(id: string) {
  const element = ownElement(`#${id}`)
  const isHidden = element !== null && getComputedStyle(element).display === 'none'
  show(id, isHidden)
  return isHidden
}

export function showMenuNav(id: string) {
  if (toggle(id)) select('', ['menu1_a'])
}

export function showMenuNavXindex(id: string) {
  if (toggle(id)) ownElement('#menu2')?.classList.add('currentNavUnderline_Xindex')
}
