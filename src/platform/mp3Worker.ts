import { createEncoder } from 'wasm-media-encoders'
import encoder from 'wasm-media-encoders/wasm/mp3?url'
import { answer } from './workers'

answer(async ({ samples, sampleRate }: { samples: Float32Array; sampleRate: number }) => {
  const mp3 = await createEncoder('audio/mpeg', encoder)
  mp3.configure({ channels: 1, sampleRate, bitrate: 48 })
  // The encoder writes each result over the one before.
  return new Blob([mp3.encode([samples]).slice(), mp3.finalize().slice()])
})
