import '@/platform/older'
import '@/assets/base.css'
import { createApp } from 'vue'
import { openPage, tellPage } from '@/openPage'
import { pages } from '@/pages'
import { listenForBack } from '@/platform/back'
import { dropSecondTaps } from '@/platform/doubleTap'
import { screens } from '@/platform/screens'
import { followOtherTabs } from '@/server/identity'
import { hideBrokenPictures } from '@/ui/brokenPictures'
import App from './App.vue'

// A page is a component whose file bears its name in lower case; its parts are in PascalCase beside it. What the client
// starts with comes with this script, every other page when it is opened.
type Page = { default: object }
const first = import.meta.glob<Page>(['./{launch/index1,account/login}.vue', './{shop,feed}/tab-*.vue'], {
  eager: true,
})
const others = import.meta.glob<Page>([
  './**/[a-z]*.vue',
  '!./{launch/index1,account/login}.vue',
  '!./{shop,feed}/tab-*.vue',
  '!./legacy/**',
])
const nameOf = (path: string) => path.split('/').at(-1)!.slice(0, -'.vue'.length)
screens.register(Object.fromEntries(Object.entries(others).map(([path, load]) => [nameOf(path), load])))
screens.register(Object.fromEntries(Object.entries(first).map(([path, page]) => [nameOf(path), async () => page])))

// The list of the older pages is fetched with the first of them: few phones ever need one.
const loadOlder = async (name: string) => (await import('@/legacy/loadOlder')).loadOlder(name)
const older = Object.keys(pages).filter((name) => !screens.has(name))
screens.register(Object.fromEntries(older.map((name) => [name, () => loadOlder(name)])))

/** For the browser's console, and for the tests: `client.openPage('login', 'loadAuthThird', {})`. */
const client = { openPage, tellPage }
declare global {
  interface Window {
    client: typeof client
  }
}
window.client = client

// The phone's keyboard would cover the answer to a form. What goes on typing, a chat for one, takes the focus back.
addEventListener('submit', () => (document.activeElement as HTMLElement | null)?.blur(), { capture: true })
// `v-model` would wait until an input method's word is confirmed, which an iPhone's tap on a button doesn't do.
addEventListener('compositionstart', (event) => event.stopPropagation(), { capture: true })
// An iPhone shows that a button is pressed only where somebody listens to touches.
addEventListener('touchstart', () => {}, { passive: true })
// Browsers frame the focused button for whoever has typed anything. Only those who move with Tab need that.
addEventListener('keydown', ({ key }) => key === 'Tab' && document.body.classList.add('uses-keys'))
listenForBack()
dropSecondTaps()
hideBrokenPictures()
followOtherTabs()
createApp(App).mount('#app')
screens.create({ id: 'index1', page: 'index1' }).show('none')

// Fetches the whole client for the next start without a network, after the first screen has had its turn.
if (import.meta.env.PROD) setTimeout(() => navigator.serviceWorker?.register('/sw.js'), 3000)
