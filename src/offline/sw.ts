/**
 * Keeps the client on the phone, which starts from there, with or without a network. What the server says is never taken
 * from here. A new client stands ready as soon as it is whole: the next start shows it, a reload included. The files of the
 * former ones stay until no other tab is open.
 */
declare const self: ServiceWorkerGlobalScope & {
  /** The build lists them here. A file whose name changes with what is in it has no revision. */
  __WB_MANIFEST: { url: string; revision: string | null }[]
}

const START_PAGE = 'index.html'
/** The start page comes last: a copy that has it is whole. */
const files = self.__WB_MANIFEST.sort((one, other) => Number(one.url === START_PAGE) - Number(other.url === START_PAGE))
/** The start page changes with every other file: it names the scripts, and they name the rest. */
const cacheName = `client-${files.at(-1)!.revision}`

/** Gives nothing, too, where the phone can't read what it keeps. */
const findKept = (file: Request | string, from?: MultiCacheQueryOptions) =>
  caches.match(file, from).catch(() => undefined)

/**
 * Whether it is the file. Some networks answer everything with their login page, and say that all is well; and a server
 * that has just got a newer client gives that one's start page.
 */
async function isFile(url: string, answer: Response) {
  if (!answer.ok) return false
  if (url !== START_PAGE) return !answer.headers.get('content-type')?.includes('html')
  const parts = (await answer.clone().text()).match(/assets\/[^"]+/g)
  return parts !== null && parts.every((part) => files.some((file) => file.url === part))
}

/** Fetches one file after another: all at once would slow down what the user is doing. */
async function keepFiles() {
  const cache = await caches.open(cacheName)
  for (const { url, revision } of files) {
    const known = revision ? undefined : await findKept(url)
    const file = known && (await isFile(url, known)) ? known : await fetch(url, { cache: 'no-cache' })
    if (!(await isFile(url, file))) throw new Error(`${url}: status ${file.status}, or something else`)
    // Browsers start with no page that is marked as redirected. A new answer with the same body has no such mark.
    await cache.put(url, file.redirected ? new Response(file.body, file) : file)
  }
}

/** Drops the files of former clients once this one is alone. */
async function tidy(started: string) {
  // During a reload the page that goes is still counted, until the new one has opened.
  await self.clients.get(started)
  const open = await self.clients.matchAll({ type: 'window', includeUncontrolled: true })
  if (open.some(({ id }) => id !== started)) return
  // In the order in which they were made: after this client's comes that of a newer one, which is still being fetched.
  const names = await caches.keys()
  for (const former of names.slice(0, names.indexOf(cacheName))) await caches.delete(former)
}

/**
 * Drops the former clients, and fetches what a full phone had no room for beside them. Until this client is seen to be on
 * the server they stay: nothing else would start.
 */
async function complete(started: string) {
  const isWhole = await findKept(START_PAGE, { cacheName })
  if (!isWhole && !(await isFile(START_PAGE, await fetch(START_PAGE, { cache: 'no-cache' })))) return
  await tidy(started)
  if (!isWhole) await keepFiles()
}

/** On a full phone the new client takes over all the same. Its files come from the server until the former ones go. */
function goOnWhenFull(error: Error) {
  if (error.name !== 'QuotaExceededError') throw error
}

self.addEventListener('install', (event) => {
  event.waitUntil(keepFiles().catch(goOnWhenFull))
  self.skipWaiting()
})

self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()))

self.addEventListener('fetch', (event) => {
  const { request, resultingClientId } = event
  const { origin, pathname } = new URL(request.url)
  if (origin !== location.origin || pathname.startsWith('/ruv/')) return
  // An address that names no file gets the start page, as from the server.
  const isPlace = pathname === `/${START_PAGE}` || !/\.\w+$/.test(pathname)
  if (request.mode === 'navigate' && isPlace) {
    const page = findKept(START_PAGE, { cacheName }).then((kept) => kept ?? fetch(request))
    // Without a network, a former client starts where this one isn't whole.
    event.respondWith(page.catch(async () => (await findKept(START_PAGE)) ?? Response.error()))
    event.waitUntil(page.then(() => complete(resultingClientId)))
  } else if (request.destination) {
    event.respondWith(findKept(request).then((file) => file ?? fetch(request)))
  }
})
