import { useDebounceFn } from '@vueuse/core'
import { md5 } from 'js-md5'
import { confirm, showUnasked, toast, type Waiting, waiting } from '@/platform/dialogs'
import { openAlbum } from '@/platform/gallery'
import { inTurn, openQueue } from '@/platform/inTurn'
import { fetchRemote } from './cache'

interface Saving {
  signal?: AbortSignal
  /** Where a picture comes from. Without one it is fetched anew, and nothing of it stays in the client. */
  fetch?: (address: string) => Promise<File>
  /** What is said of a picture that did not get there. */
  failed?: string
  /** The number at which the user sees the picture with that index. */
  numberOf?: (index: number) => number
}

const inOrder = (index: number) => index + 1

/**
 * Saves pictures to the gallery, one after the other; an empty address keeps its number and is passed over. `tell` hears
 * of each picture how it went, in words, and whether it has come. Gives the numbers of those that did not get there.
 */
export async function savePictures(
  addresses: readonly string[],
  {
    tell = () => {},
    signal,
    fetch = (address) => fetchAnew(address, signal),
    failed = '保存至相册失败',
    numberOf = inOrder,
  }: Saving & { tell?: (title: string, hasCome: boolean) => void } = {},
): Promise<number[]> {
  const album = openAlbum()
  const lost = new Set([...addresses.keys()].filter((index) => addresses[index]))
  const step = async (address: string, index: number) => {
    if (!address) return
    await album.add(await fetch(address))
    lost.delete(index)
    tell(`图片 ${numberOf(index)} ${album.gathers ? '已准备好' : '已保存至相册'}`, true)
  }
  const all = [...lost]
  await inTurn(addresses, step, { failed: (_, index) => tell(`图片 ${numberOf(index)} ${failed}`, false) })
  const hasNone = signal?.aborted ? album.gathers : !(await album.close())
  return (hasNone ? all : [...lost]).map(numberOf).sort((a, b) => a - b)
}

async function fetchAnew(address: string, signal?: AbortSignal) {
  const content = await fetchRemote(address, signal)
  return new File([content], `${md5(address)}.jpg`, { type: content.type })
}

interface Waited extends Saving {
  title: string
  /** What is said once every picture is saved, in place of the last one's title, and how long it stands. */
  done?: string
  linger?: number
}

/**
 * Whoever posts an item's pictures picks them out by their order in the gallery: those of the next item come after them,
 * unless none has come for a minute.
 */
const itemByItem = openQueue()

/** The same under a waiting dialog. What did not get there can be tried again, until the user has had enough. */
export function saveToGallery(addresses: readonly string[], options: Waited): Promise<number[]> {
  const wait = cover(options)
  return itemByItem((letNext) => saveCovered(addresses, options, wait, letNext))
}

const cover = ({ title, signal }: Waited) => waiting(title, signal, { tapCloses: true })

async function saveCovered(
  addresses: readonly string[],
  options: Waited,
  wait: Waiting,
  letNext: () => void,
): Promise<number[]> {
  const { title, done, linger = 1500, numberOf = inOrder, signal } = options
  let latest = title
  const giveUpLater = useDebounceFn(letNext, 60_000)
  giveUpLater()
  const tell = (told: string, hasCome: boolean) => {
    wait.title((latest = told))
    if (hasCome) giveUpLater()
  }
  const lost = await savePictures(addresses, { ...options, tell })
  if (!lost.length) {
    await wait.end(done ?? latest, linger)
    return lost
  }
  wait.close()
  if (signal?.aborted) {
    toast(`还有 ${lost.length} 张图片没有保存`)
    return lost
  }

  const rest = addresses.map((address, index) => (lost.includes(numberOf(index)) ? address : ''))
  const question = `图片 ${lost.join('、')} 没有保存成功，再试一次？`
  // The next item's pictures wait for the answer, too: they would come between these.
  giveUpLater.cancel()
  const answer = await showUnasked(() => confirm(question, ['取消', '重试'], { signal }))
  return answer === 1 ? saveCovered(rest, options, cover(options), letNext) : lost
}
