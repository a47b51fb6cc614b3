import { promiseTimeout } from '@vueuse/core'
import { isIOS } from './device'
import { openQueue } from './inTurn'
import { openShareSheet } from './shareSheet'

/**
 * Opens the phone's gallery, or its camera with `capture`. Gives nothing when the user left it without a picture. Phones
 * from before 2023 never answer then: don't lock anything meanwhile.
 */
export function choosePictures(options: { multiple?: boolean; capture?: 'environment' } = {}) {
  return new Promise<File[]>((resolve) => {
    const input = Object.assign(document.createElement('input'), {
      type: 'file',
      accept: 'image/*',
      hidden: true,
      ...options,
    })
    const done = () => {
      input.remove()
      resolve([...(input.files ?? [])])
    }
    input.addEventListener('change', done)
    input.addEventListener('cancel', done)
    // Some phones forget an input that stands in no page.
    document.body.append(input)
    input.click()
  })
}

/**
 * The way into the phone's gallery. Most phones take one picture after the other; an iPhone takes all of them together
 * at the end, from its share sheet.
 */
interface Album {
  /** Whether `add` only gathers the pictures for `close`. */
  readonly gathers: boolean
  add(picture: File): Promise<void>
  /** Gives false when the gallery has refused what was gathered. */
  close(): Promise<boolean>
}

export function openAlbum(): Album {
  const gathered: File[] = []
  const gathers = isIOS() && 'canShare' in navigator
  return {
    gathers,
    add: async (picture) => (gathers ? void gathered.push(outgoing(picture)) : saveFile(outgoing(picture))),
    close: async () => !gathered.length || Boolean(await openShareSheet({ files: gathered }, '保存到相册')),
  }
}

let latest = 0

/**
 * A file as it leaves the client. Its name ends in what it is, and is the time, so that pictures keep their order; no
 * name comes twice, since some phones would ask before they save it.
 */
export function outgoing(file: File): File {
  latest = Math.max(latest + 1, Date.now())
  const ending = file.type.split('/')[1]?.replace('jpeg', 'jpg') ?? file.name.split('.').at(-1)
  return new File([file], `${latest}.${ending}`, { type: file.type })
}

const fileByFile = openQueue()
/** How many files have gone within the last second. */
let justGone = 0

/**
 * Hands a file to the browser's downloads, which is where the phone's gallery finds it, and ends when it has gone. Browsers
 * take ten a second from a page, and drop the rest without a word.
 */
export const saveFile = (file: File) =>
  fileByFile(async () => {
    while (justGone === 10) await promiseTimeout(100)
    const address = URL.createObjectURL(file)
    Object.assign(document.createElement('a'), { href: address, download: file.name }).click()
    justGone++
    setTimeout(() => justGone--, 1100)
    setTimeout(() => URL.revokeObjectURL(address), 60_000)
  })
