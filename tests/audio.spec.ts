/*
 * Calls recordVoice and playVoice inside a browser page and hands plain results back to the test,
 * which judges them. An AbortController stands for the finger: its abort ends the hold, or the
 * playing of a voice. The promise of playVoice tells when a voice is over, so the tests use it to
 * measure time and order.
 */
import { findChromium } from '../scripts/chromium.mjs'
import { expect, test } from './modules'

// The browser makes up a microphone and the permission is given beforehand, so no device is needed
// and no question appears.
test.use({
  permissions: ['microphone'],
  launchOptions: { executablePath: findChromium(), args: ['--use-fake-device-for-media-stream'] },
})

test('a voice is recorded while the button is held, in a form that every phone plays', async ({ load }) => {
  const audio = await load('audio')
  const { type, seconds, playedFor } = await audio.evaluate(async ({ recordVoice, playVoice }) => {
    const hold = new AbortController()
    // Opened ahead and handed over by the replaced getUserMedia, so that opening it takes nothing
    // from the two seconds of the hold.
    const microphone = await navigator.mediaDevices.getUserMedia({ audio: true })
    navigator.mediaDevices.getUserMedia = async () => microphone
    setTimeout(() => hold.abort(), 2000)
    const voice = (await recordVoice(hold.signal))!
    const start = performance.now()
    await playVoice(voice)
    const playedFor = (performance.now() - start) / 1000
    // A chat plays its user's own voice by its address, each time that it is tapped.
    const address = URL.createObjectURL(voice)
    for (let tap = 0; tap < 2; tap++) await playVoice(address)
    // Decoding needs no loudspeaker here. Only the duration of the result is used.
    const sound = await new OfflineAudioContext(1, 1, 24_000).decodeAudioData(await voice.arrayBuffer())
    return { type: voice.type, seconds: sound.duration, playedFor }
  })
  // This browser records "audio/mp4", but with a sound in it that iPhones don't play.
  expect(type).toBe('audio/mpeg')
  expect(seconds).toBeGreaterThan(0.3)
  expect(seconds).toBeLessThan(2.2)
  // A voice of 1.9 seconds has to play for more than 1.6, so a promise that is fulfilled at the
  // start of the sound would fail here.
  expect(playedFor).toBeGreaterThan(seconds - 0.3)
})

test('a hold that ends while the browser still asks for the microphone records nothing', async ({ load }) => {
  const audio = await load('audio')
  const result = await audio.evaluate(async ({ recordVoice }) => {
    const microphone = await navigator.mediaDevices.getUserMedia({ audio: true })
    const hold = new AbortController()
    // The hold ends after recordVoice has asked and before it gets the stream. It must still stop
    // the track, or the microphone would stay open.
    navigator.mediaDevices.getUserMedia = async () => {
      hold.abort()
      return microphone
    }
    const voice = await recordVoice(hold.signal)
    return { voice, microphone: microphone.getTracks()[0]!.readyState }
  })
  expect(result).toEqual({ voice: undefined, microphone: 'ended' })
})

test('one voice plays at a time, and a broken one says so', async ({ load }) => {
  const audio = await load('audio')
  const order = await audio.evaluate(async ({ playVoice }) => {
    const order: string[] = []
    // Notes how a voice ended and never rejects itself, so a failure can be awaited like any other
    // end.
    const told = (name: string, end: Promise<void>) =>
      end.then(
        () => order.push(`${name} ended`),
        () => order.push(`${name} failed`),
      )
    /** Ten seconds of silence. */
    const silence = () => {
      // A header of 44 bytes, then 80,000 samples of one byte. At 8000 a second that is ten
      // seconds, and 128 is the middle of the range, hence silence.
      const bytes = new Uint8Array(44 + 80_000).fill(128)
      const view = new DataView(bytes.buffer)
      bytes.set(new TextEncoder().encode('RIFF....WAVEfmt '))
      // Two of these 32-bit numbers hold a pair of 16-bit fields: 0x10001 is PCM with one channel,
      // 0x80001 one byte per sample frame with 8 bits. The 0 only fills the place where "data" is
      // written afterwards.
      const numbers = [bytes.length - 8, 16, 0x10001, 8000, 8000, 0x80001, 0, 80_000]
      for (const [index, at] of [4, 16, 20, 24, 28, 32, 36, 40].entries()) view.setUint32(at, numbers[index]!, true)
      bytes.set(new TextEncoder().encode('data'), 36)
      return new Blob([bytes], { type: 'audio/wav' })
    }
    const pause = () => new Promise((resolve) => setTimeout(resolve, 300))

    const leaving = new AbortController()
    // Its sound arrives after 500 ms, when others have had their turn. It has to end before the
    // first voice does, and without an error.
    told('fetched too late', playVoice(new Promise((resolve) => setTimeout(() => resolve(silence()), 500))))
    told('first', playVoice(silence()))
    await pause()
    const second = told('second', playVoice(silence(), leaving.signal))
    await pause()
    // Stopping a voice through its signal counts as an end, not as a failure.
    leaving.abort()
    await second
    await told('broken', playVoice(new Blob(['no sound'])))
    return order
  })
  expect(order).toEqual(['fetched too late ended', 'first ended', 'second ended', 'broken failed'])
})
