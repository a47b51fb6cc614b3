import { showAlert1, toast, waiting } from '@/platform/dialogs'
import { RequestFailed } from '@/platform/http'
import { send } from '@/server/send'
import { addItem, type NewItem, TokenInvalid, uploadPicture } from './platform'

interface Export extends Omit<NewItem, 'imgs'> {
  token: string
  pictures: File[]
}

/**
 * Takes the pictures to the platform one by one, then creates the item there, without those that it refuses. The user is
 * told how it has ended. Gives whether the export is over; otherwise the form can be changed and sent again.
 */
export async function exportItem({ token, pictures, ...item }: Export, signal: AbortSignal): Promise<boolean> {
  const imgs: string[] = []
  const refused: string[] = []
  let unanswered = ''
  let wait = waiting('请稍等...', signal, { tapCloses: true })
  try {
    for (const [index, picture] of pictures.entries()) {
      const lost = `第${index + 1}张没有上传到微店`
      unanswered = `${lost}，请检查网络后重试`
      const address = await uploadPicture(token, picture, signal)
      if (address) {
        imgs.push(address)
        wait.title(`商品图 ${index + 1} 已上传至微店`)
      } else {
        refused.push(lost)
        toast(lost)
      }
    }

    wait.close()
    wait = waiting('', signal, { backCloses: false })
    unanswered = '微店没有回应。商品可能已经发布，请先到微店看一下'
    const isCreated = await addItem(token, { ...item, imgs }, signal)
    if (isCreated) toast(['商品发布到微店成功', ...refused].join('，'), refused.length ? 4000 : undefined)
    else showAlert1('发布失败，商品描述中有不符合微店要求的字符，修改后再试一次')
    return isCreated
  } catch (error) {
    if (error instanceof TokenInvalid) {
      toast('微店授权已失效，重新授权')
      send('resetWeidianToken', {}, { failed: false })
      return true
    }
    if (!(error instanceof RequestFailed)) throw error
    if (!error.cancelled) showAlert1(unanswered)
    return false
  } finally {
    wait.close()
  }
}
