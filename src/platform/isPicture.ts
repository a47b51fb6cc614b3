import { promiseTimeout } from '@vueuse/core'

/** With some photos the browser neither finishes nor fails. */
export const inTime = <Result>(work: Promise<Result>) =>
  Promise.race([work, promiseTimeout(20_000, true, 'the picture takes too long') as Promise<never>])

export const isPicture = (content: Blob): Promise<boolean> =>
  inTime(createImageBitmap(content)).then(
    (picture) => {
      picture.close()
      return true
    },
    () => false,
  )
