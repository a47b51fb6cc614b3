import { copyText } from '@/platform/clipboard'
import { actionSheet, toast } from '@/platform/dialogs'

/** What a long press on a text does. */
export async function askToCopy(text: string, signal?: AbortSignal) {
  if ((await actionSheet(['确定'], { title: '复制文字内容到剪贴板？', signal })) !== 0) return
  if (await copyText(text)) toast('文字内容已复制到剪贴板')
}
