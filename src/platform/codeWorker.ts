import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { answer } from './workers'

prepareZXingModule({ overrides: { locateFile: () => reader } })

answer(async (image: ImageData) => {
  const [code] = await readBarcodes(image, {
    // The rarer kinds are found even where there is no code at all.
    formats: ['QRCode', 'EAN13', 'EAN8', 'UPCA', 'UPCE', 'Code128', 'Code39'],
    textMode: 'Plain',
  })
  return code?.text
})
