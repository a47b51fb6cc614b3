import { onScopeDispose, ref } from 'vue'
import { canRecord, recordVoice } from '@/platform/audio'
import { toast } from '@/platform/dialogs'

/** In milliseconds: a shorter hold was a tap. */
const MIN_SOUND_TIME = 800
/** In pixels, up or down. */
const CANCEL_WAY = 50
/** In bytes; a smaller file holds no sound. */
const EMPTY = 1000

interface Hold {
  start: number
  y: number
  isCancelled: boolean
  end: AbortController
}

/** Records while a finger holds a button, and hands over what is to be sent. */
export function useRecording(done: (voice: File) => void) {
  const notice = ref<'' | 'recording' | 'leaving' | 'short'>('')
  let hold: Hold | undefined
  let hiding: ReturnType<typeof setTimeout> | undefined

  async function begin({ timeStamp, clientY, pointerId, currentTarget }: PointerEvent) {
    if (hold) return
    if (!canRecord()) return toast('不能获取录音对象')
    clearTimeout(hiding)
    // It counts wherever the finger goes.
    ;(currentTarget as Element).setPointerCapture(pointerId)
    const own: Hold = { start: timeStamp, y: clientY, isCancelled: false, end: new AbortController() }
    hold = own
    notice.value = 'recording'
    try {
      const voice = await recordVoice(own.end.signal)
      if (!voice || own.isCancelled) return
      if (voice.size > EMPTY) done(voice)
      else toast('语音时间太短了')
    } catch (error) {
      toast(`录音时出现异常: ${error instanceof Error ? error.message : error}`)
      if (hold === own) cancel()
    }
  }

  function move({ clientY }: PointerEvent) {
    if (!hold) return
    hold.isCancelled = Math.abs(clientY - hold.y) > CANCEL_WAY
    notice.value = hold.isCancelled ? 'leaving' : 'recording'
  }

  function end({ timeStamp }: PointerEvent) {
    if (!hold) return
    if (timeStamp - hold.start >= MIN_SOUND_TIME) return stop()
    cancel()
    notice.value = 'short'
    hiding = setTimeout(() => (notice.value = ''), 800)
  }

  function cancel() {
    if (hold) hold.isCancelled = true
    stop()
  }

  function stop() {
    hold?.end.abort()
    hold = undefined
    notice.value = ''
  }

  onScopeDispose(cancel)
  return { notice, on: { pointerdown: begin, pointermove: move, pointerup: end, pointercancel: cancel } }
}
