import { shallowRef } from 'vue'
import { md5 } from 'js-md5'
import { cachePath } from '@/pictures/cache'
import { playVoice } from '@/platform/audio'
import { isIOS } from '@/platform/device'
import { toast } from '@/platform/dialogs'
import { files } from '@/platform/files'
import { fetchFile } from '@/platform/transfer'
import { VOICE_KEY, VOICE_SERVICE } from '@/server/settings'
import type { Bubble } from './bubbles'

/** Recorded by another client. Few phones play it. */
const isAmr = (address: string) => /\.amr$/i.test(address)

/** Where a voice can be had in a form that this phone plays. */
export function playable(address: string) {
  const needsConversion =
    (isIOS() && address.startsWith('http:')) || (isAmr(address) && !new Audio().canPlayType('audio/amr'))
  return needsConversion && VOICE_SERVICE
    ? `${VOICE_SERVICE}/?f=${md5(address)}&key=${VOICE_KEY}&u=${address}`
    : address
}

/** Whoever hears a voice again needs no network for it. */
const fetchVoice = async (address: string, path: string, signal: AbortSignal) =>
  (await files.read(path)) ?? files.write(path, await fetchFile(address, { signal }))

/** Plays the voices of a chat, one at a time. */
export function usePlayback(signal: AbortSignal) {
  const playing = shallowRef<{ currentId: number }>()

  async function play({ currentId, content }: Bubble) {
    if (typeof content !== 'string') return
    const playback = { currentId }
    playing.value = playback
    const address = playable(content)
    const path = cachePath(address, `.${address.slice(-3).replace(/\W/g, '')}`)
    // Some storages let a page play a file, but not fetch it.
    const voice = content.startsWith('blob:') ? content : fetchVoice(address, path, signal).catch(() => address)
    try {
      await playVoice(voice, signal)
    } catch {
      // Something else has answered in the voice's place.
      await files.remove(path)
      toast('这条语音无法播放')
    } finally {
      if (playing.value === playback) playing.value = undefined
    }
  }

  return { playing, play }
}
