/** The title bar of scripts that draw their own; a page has `TitleBar`. */
import { h, render } from 'vue'
import Glyph from '@/ui/Glyph.vue'
import { ownElement } from './elements'
import { get_header_height, getImmersedHeight } from './settings'

/** The start page says how the status bar looks: nothing is left to do. */
export const tov_init = () => {}

/** Draws a thin line where the calling script stands in its page. */
export function echoFenge1() {
  const line = document.createElement('hr')
  if (document.currentScript) document.currentScript.before(line)
  else document.body.append(line)
}
export const echoFenge2 = echoFenge1
export const writeFenge1 = echoFenge1

/** Makes room for the status bar: the header grows by it, and what scrolls begins below the header. */
export function setIosUI_Top() {
  const place = (name: string, style: Partial<CSSStyleDeclaration>) => {
    const element = ownElement(`.${name}`)
    if (element) Object.assign(element.style, style)
    return element !== null
  }
  const statusBar = getImmersedHeight()
  const height = `${get_header_height() + statusBar}px`
  const header = { top: '0', paddingTop: `${statusBar}px`, height, boxSizing: 'border-box' }
  const hasHeader = place('class_tov_header__status_bar__and__title__sj', header)
  place('class_tov_header__status_bar__and__title__sj__top', { top: `${statusBar}px` })
  if (!hasHeader) return
  place('class_tov_pullrefresh__content__sj', { top: height })
  place('class_tov_pullrefresh__content__sj___margin_top', { marginTop: height })
}

const BAR =
  'display:grid;grid-template-columns:56px 1fr 56px;align-items:center;height:50px;background:var(--header);color:#fff'
const SIDE = { height: '100%', fontSize: '14px' }

/** Gives a title bar's markup. The styles say how a button is displayed, "none" for not at all. */
export function get_title_bar(title: string, backStyle: string, rightStyle: string, _left: string, right: string) {
  const bar = h('div', { style: BAR }, [
    h('button', { id: 'back__btn', type: 'button', ariaLabel: '返回', style: { ...SIDE, display: backStyle } }, [
      h(Glyph, { name: 'icon-back1', size: 26 }),
    ]),
    h('b', { id: 'order_title___', class: 'CLASS_OPEN_TITLE', style: 'grid-area:1/2;text-align:center' }, title),
    h(
      'button',
      { id: 'right__btn', type: 'button', ariaLabel: right, style: { ...SIDE, gridColumn: 3, display: rightStyle } },
      [right === '发布' ? h(Glyph, { name: 'icon-xiangji12345', style: 'color:var(--faint)' }) : right],
    ),
  ])
  const place = document.createElement('div')
  render(bar, place)
  return place.innerHTML
}

type Header = [
  page: Document,
  id: string,
  ...bar: Parameters<typeof get_title_bar>,
  goBack: () => void,
  goRight: () => void,
]

/** Puts a title bar into the page's element with that id. */
export const create_Header_top = (...header: Header) => putHeader(50, header)
export const create_Header_top_1 = (...header: Header) => putHeader(40, header)

function putHeader(height: number, [page, id, title, backStyle, rightStyle, left, right, goBack, goRight]: Header) {
  const header = page.getElementById(id)!
  Object.assign(header.style, { position: 'relative', height: `${height}px`, border: '0', padding: '0' })
  header.innerHTML = get_title_bar(title, backStyle, rightStyle, left, right)
  header.querySelector('#back__btn')!.addEventListener('click', () => goBack())
  header.querySelector('#right__btn')!.addEventListener('click', () => goRight())
}
