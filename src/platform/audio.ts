import { ask } from './workers'

/** What every phone plays. Without its codec, the same container may hold a sound that iPhones can't play. */
const AAC = 'audio/mp4;codecs=mp4a.40.2'

export const canRecord = () => 'mediaDevices' in navigator && 'MediaRecorder' in window

/**
 * Records the microphone until the signal ends, and gives a file that every phone plays. Gives nothing when the signal
 * ends before the microphone is open: the first time, the browser asks the user first. Fails where he refuses.
 */
export async function recordVoice(until: AbortSignal): Promise<File | undefined> {
  const hasAac = MediaRecorder.isTypeSupported(AAC)
  const recorded = await record(until, hasAac ? { mimeType: AAC } : {})
  if (!recorded) return
  return hasAac
    ? new File([recorded], 'voice.m4a', { type: 'audio/mp4' })
    : new File([await toMp3(recorded)], 'voice.mp3', { type: 'audio/mpeg' })
}

async function record(until: AbortSignal, options: MediaRecorderOptions): Promise<Blob | undefined> {
  const microphone = await navigator.mediaDevices.getUserMedia({ audio: true })
  try {
    if (until.aborted) return
    const recorder = new MediaRecorder(microphone, options)
    const parts: Blob[] = []
    recorder.ondataavailable = ({ data }) => parts.push(data)
    const end = new Promise((resolve, reject) => {
      recorder.onstop = resolve
      recorder.onerror = () => reject(new Error('the recording has failed'))
    })
    recorder.start()
    until.addEventListener('abort', () => recorder.stop())
    await end
    return new Blob(parts)
  } finally {
    for (const track of microphone.getTracks()) track.stop()
  }
}

async function toMp3(recorded: Blob): Promise<Blob> {
  const sampleRate = 24_000
  const sound = await new OfflineAudioContext(1, 1, sampleRate).decodeAudioData(await recorded.arrayBuffer())
  const worker = new Worker(new URL('./mp3Worker.ts', import.meta.url), { type: 'module' })
  try {
    return await ask<Blob>(worker, { samples: sound.getChannelData(0), sampleRate })
  } finally {
    worker.terminate()
  }
}

type Voice = string | Blob

let stopPlaying = () => {}

/**
 * Plays a voice, given as a file or by its address, until it ends or the signal does. One that still plays ends first.
 * An iPhone plays only what a tap has asked for: while the file is being fetched, hand in its promise.
 */
export async function playVoice(voice: Voice | Promise<Voice>, signal?: AbortSignal): Promise<void> {
  stopPlaying()
  if (signal?.aborted) return
  const audio = new Audio()
  // For an iPhone, the tap has asked for it from here on.
  audio.load()

  const turn = new AbortController()
  const stop = () => turn.abort()
  stopPlaying = stop
  signal?.addEventListener('abort', stop)
  const stopped = new Promise<void>((resolve) => turn.signal.addEventListener('abort', () => resolve()))
  let own = ''
  const played = async () => {
    const content = await voice
    if (turn.signal.aborted) return
    audio.src = typeof content === 'string' ? content : (own = URL.createObjectURL(content))
    await new Promise<void>((resolve, reject) => {
      // A phone call pauses it, too.
      audio.onpause = () => resolve()
      audio.onerror = () => reject(new Error("the voice can't be played"))
      audio.play().catch(reject)
    })
  }
  try {
    await Promise.race([stopped, played()])
  } finally {
    signal?.removeEventListener('abort', stop)
    // An address that was handed in may be played again.
    URL.revokeObjectURL(own)
    audio.removeAttribute('src')
    audio.load()
  }
}
