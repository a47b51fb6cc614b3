import { actionSheet, toast, waiting } from '@/platform/dialogs'
import { choosePictures } from '@/platform/gallery'
import { isPicture } from '@/platform/isPicture'
import { type Pass, preparePicture } from '@/platform/pictures'

interface Preparing {
  /** How a picture is made smaller. */
  passes: (picture: File) => Pass[]
  /** What the user reads meanwhile. */
  title?: string
  /** Whether the user can go on while pictures are still to come. */
  canGoOn?: boolean
  signal?: AbortSignal
}

interface Picking extends Preparing {
  /** How many pictures have a place. */
  room: number
  /** How many the user may choose at once. */
  most?: number
  /** Called when they come from the camera: the phone keeps such pictures nowhere else. */
  taken?: () => void
}

const failureOf = async (picture: File) =>
  (await isPicture(picture)) ? '图片太大了，请选择小一点的图片' : '图片读取失败, 换一张试试吧'

/** Says why a picture could not be prepared. */
export const tellUnprepared = async (picture: File) => toast(await failureOf(picture))

/** Asks for pictures from the camera or the gallery, and prepares them. */
export async function* pickPictures({ room, most = 1, taken, ...preparing }: Picking): AsyncGenerator<File> {
  if (room <= 0) return toast('已经有9张图啦')
  const source = await actionSheet(['拍一张', '从相册中选择'], { title: '选择照片', signal: preparing.signal })
  if (source < 0) return
  if (source === 0) taken?.()
  const picked = await choosePictures(source === 0 ? { capture: 'environment' } : { multiple: most > 1 })
  if (picked.length > most) toast(`最多只能选择${most}张图片`)
  yield* preparePictures(picked.slice(0, Math.min(most, room)), preparing)
}

/**
 * Gives each picture as soon as it is prepared, and only then begins the next. The user has to wait for all of them, and
 * learns which could not be read.
 */
export async function* preparePictures(
  pictures: File[],
  { passes, title = '图片准备中,马上就好', canGoOn = false, signal }: Preparing,
): AsyncGenerator<File> {
  if (!pictures.length) return
  const failures: string[] = []
  const wait = waiting(title, signal, { tapCloses: canGoOn, backCloses: canGoOn })
  try {
    for (const [index, picture] of pictures.entries()) {
      try {
        yield await preparePicture(picture, passes(picture), signal)
      } catch {
        if (signal?.aborted) return
        const failure = await failureOf(picture)
        failures.push(pictures.length > 1 ? `第 ${index + 1} 张${failure}` : failure)
      }
    }
  } finally {
    wait.close()
  }
  if (failures.length) toast(failures.join('\n'), 4000)
}
