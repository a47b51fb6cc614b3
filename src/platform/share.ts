import { copyText } from './clipboard'
import { isIOS, openAddress } from './device'
import { files } from './files'
import { outgoing, saveFile } from './gallery'
import { pictureType } from './pictureType'
import { openShareSheet } from './shareSheet'
import { fetchFile } from './transfer'

/**
 * What became of a share. "shared": the phone's share sheet has taken it. "saved": the browser has none, so files were
 * saved and text copied for the user to pass on. "refused": the user left the sheet, or nothing worked.
 */
type Shared = 'shared' | 'saved' | 'refused'

interface Content {
  title?: string
  text?: string
  url?: string
  /** Each a path or an address. */
  pictures?: string[]
}

/**
 * Hands texts and pictures to another app. `request` says which app and how, in the phone's own terms: a browser can't
 * follow it, but whoever listens for the window's event "outside" sees it.
 */
export async function handOver(request: object, { pictures = [], title, text, url }: Content): Promise<Shared> {
  announce(request)
  const found = (await Promise.all(pictures.map(pictureAt))).filter((file) => file !== undefined)
  const words = [text || title, url].filter(Boolean).join('\n')
  if (!found.length && !words) return 'refused'
  const isShared = await openShareSheet({ title, text, url, ...(found.length && { files: found }) }, '分享')
  if (isShared !== undefined) return isShared ? 'shared' : 'refused'

  const isCopied = words !== '' && (await copyText(words))
  await Promise.all(found.map(saveFile))
  return isCopied || found.length ? 'saved' : 'refused'
}

/** A fetched picture, one that belongs to the client, or one from elsewhere. What is none is not handed on. */
async function pictureAt(path: string): Promise<File | undefined> {
  const isElsewhere = /^(https?:|images\/)/.test(path)
  const content = (await files.read(path)) ?? (isElsewhere ? await fetchFile(path).catch(() => undefined) : undefined)
  const type = content && (await pictureType(content))
  return type ? outgoing(new File([content], '', { type })) : undefined
}

/** Tells whoever listens what the phone was asked for. */
export const announce = (request: object) => dispatchEvent(new CustomEvent('outside', { detail: request }))

export interface ShareMessage {
  href?: string
  title?: string
  content: string
  /** Each a path or an address. */
  thumbs: string[]
  pictures: string[]
  extra?: { scene: string }
}

export interface ShareService {
  id: string
  description: string
  authenticated: boolean
  /** Whether the service's own app is on the phone. */
  nativeClient: boolean
  authorize(): Promise<void>
  send(message: ShareMessage): Promise<Shared>
}

/** The services that a message can be shared through. The user picks the app in the share sheet, so one stands for all. */
export async function getShareServices(): Promise<ShareService[]> {
  return [
    {
      id: 'weixin',
      description: '微信',
      authenticated: true,
      nativeClient: true,
      authorize: async () => {},
      send: (message) =>
        handOver(
          { service: 'weixin', message },
          // Share sheets take a link or pictures, seldom both.
          message.href
            ? { title: message.title, text: wordsOf(message), url: message.href }
            : { text: message.content, pictures: message.pictures },
        ),
    },
  ]
}

/** Most apps leave out a link's title: its text has to say all. */
const wordsOf = ({ title = '', content }: ShareMessage) => (title.includes(content) ? title : `${title}\n${content}`)

/** Brings another app to the front. Without it nothing happens. */
export function launchApp({ packageName, scheme }: { packageName: string; scheme: string }) {
  announce({ launch: isIOS() ? `${scheme}://` : packageName })
  openAddress(`${scheme}://`)
}
