import { actionSheet, toast, waiting } from '@/platform/dialogs'
import { choosePictures } from '@/platform/gallery'
import { isPicture, type Pass, preparePicture } from '@/platform/pictures'

interface Picking {
  /** How many pictures have a place. */
  room: number
  /** How many the user may choose at once. */
  most?: number
  /** How a picture is made smaller. */
  passes: (picture: File) => Pass[]
  /** What the user reads meanwhile. */
  title?: string
  signal?: AbortSignal
}

/** Says why a picture could not be prepared. */
export const tellUnprepared = async (picture: File) =>
  toast((await isPicture(picture)) ? '图片太大了，请选择小一点的图片' : '图片读取失败, 换一张试试吧')

/** Asks for pictures from the camera or the gallery. Each comes as soon as it is prepared, and only then the next begins. */
export async function* pickPictures({
  room,
  most = 1,
  passes,
  title = '图片准备中,马上就好',
  signal,
}: Picking): AsyncGenerator<File> {
  if (room <= 0) return toast('已经有9张图啦')
  const source = await actionSheet(['拍一张', '从相册中选择'], { title: '选择照片', signal })
  if (source < 0) return
  const picked = await choosePictures(source === 0 ? { capture: 'environment' } : { multiple: most > 1 })
  if (picked.length > most) toast(`最多只能选择${most}张图片`)

  for (const picture of picked.slice(0, Math.min(most, room))) {
    const wait = waiting(title, signal, { tapCloses: true })
    try {
      yield await preparePicture(picture, passes(picture), signal)
    } catch {
      if (signal?.aborted) return
      return tellUnprepared(picture)
    } finally {
      wait.close()
    }
  }
}
