import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { answer } from './workers'

prepareZXingModule({ overrides: { locateFile: () => reader } })

// The rarer kinds are found even where there is no code at all.
const detector = new BarcodeDetector({
  formats: ['qr_code', 'ean_13', 'ean_8', 'upc_a', 'upc_e', 'code_128', 'code_39'],
})

answer(async (image: ImageData) => (await detector.detect(image))[0]?.rawValue)
