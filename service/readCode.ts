import { readFileSync } from 'node:fs'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'

const reader = new Uint8Array(readFileSync('node_modules/zxing-wasm/dist/reader/zxing_reader.wasm'))
prepareZXingModule({ overrides: { wasmBinary: reader.buffer } })

/** For tests: the text of the QR code in a picture. */
export async function readCode(picture: Uint8Array): Promise<string | undefined> {
  const [code] = await readBarcodes(picture, { formats: ['QRCode'] })
  return code?.text
}
