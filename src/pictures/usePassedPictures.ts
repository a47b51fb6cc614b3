import { ref, shallowRef } from 'vue'
import type { PassedPictures } from '@/pages'
import { SLOTS } from '@/server/records'

/** Pictures that the screen's opener has passed, for a `PictureScreen`. `rendition`: what each is asked for as. */
export function usePassedPictures(rendition = '') {
  const pictures = shallowRef<{ small?: string; large: string; stored: string }[]>([])
  const shown = ref(-1)
  /** Counts them: the screen begins afresh with each. */
  const openings = ref(0)

  function show({ spPicN, all_small_pic_json: small, all_big_pic_json: big }: PassedPictures) {
    const keys = SLOTS.map((slot) => `spImg_${slot}`).filter((key) => big[key])
    pictures.value = keys.map((key) => ({ small: small[key], large: big[key] + rendition, stored: big[key]! }))
    shown.value = Math.max(0, keys.indexOf(`spImg_${spPicN}`))
    openings.value++
  }

  return { pictures, shown, openings, show }
}
