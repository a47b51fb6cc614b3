import * as a_js from '@/frame/a_js'
import { useServer } from '@/frame/ask'
import { actionSheet, toast } from '@/platform/dialogs'
import type { Fields } from '@/platform/http'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { KIND_WORDS, kindOf, type SpDetailReply, type SpRecord } from './records'
import type { ItemList } from './useItemList'

export interface EditorOptions {
  /** Whether the server first says if one more item may be published. It then also copies articles by itself. */
  checksQuota?: boolean
  /** What editors are told beside the item. */
  editorFields?: () => Fields
}

/** Opens the editors with an item: an own one to change it, another merchant's to make it an own one. */
export function useEditors(
  items: ItemList,
  { checksQuota = true, editorFields = () => ({ doc_type: '0' }) }: EditorOptions,
) {
  const { ask } = useServer()
  const { signal } = useScreen()

  function openEditor(reply: SpDetailReply, item: SpRecord, order: string, duration: number, more: Fields) {
    const isArticle = kindOf(reply.sp0) === '4'
    a_js.openScreen({
      id: isArticle ? 'fabu_tuiwen_D' : 'fabu_shangpinD',
      page: isArticle ? 'fabu_tuiwen' : 'fabu_shangpin',
      animation: 'pop-in',
      duration,
      tellExisting: true,
      command: {
        dt: 'showEditSp',
        spId: String(item.sp_id),
        spDataJson: reply,
        dwx: order,
        dw: KIND_WORDS[kindOf(reply.sp0)],
        ...editorFields(),
        ...more,
      },
    })
  }

  async function copyToMyShop(item: SpRecord) {
    const { order } = items.question
    if ((await actionSheet(['是的'], { title: '确定要复制到我的墨维店铺？', signal })) !== 0) return

    const quota = checksQuota ? await a_js.checkIfCanAddNew(signal) : undefined
    if (checksQuota && !quota) return
    if (quota && quota.canAddNew !== 'yes') return void a_js.showAlert1(quota.msg)

    const kind = KIND_WORDS[kindOf(item)]
    const isCopiedByServer = checksQuota && kind === 'tw'
    const reply = await ask<SpDetailReply>(
      a_js.get_GatGet_detail_url(),
      {
        dt: 'getSpDetail_0111',
        spId: item.sp_id,
        dw: 'zuixin',
        ...(checksQuota && {
          dwxxx: kind,
          dwyyy: 'addToWode',
          userToken: store.get('userToken'),
          dtVer: a_js.get_G_CURRENT_VERSION_NAME(),
          dtApp: a_js.get_G_CURRENT_APP_NAME(),
        }),
        u_token: '',
        res: '',
        afterAuth: 'no',
      },
      {
        ok: isCopiedByServer ? undefined : '017',
        refused: '网络不畅，再试一下？',
        failed: '网络连接故障, 重新试一下2',
      },
    )
    if (!reply) return
    if (isCopiedByServer) toast(reply.msg)
    else openEditor(reply, item, order, 300, { addToMy: 'yes', paramsAddNew: quota })
  }

  async function edit(item: SpRecord) {
    const { order } = items.question
    const reply = await ask<SpDetailReply>(
      a_js.get_GatGet_detail_url___20161122(),
      { dt: 'getSpDetail_0111_061122', spId: item.sp_id, userId: store.get('userId'), dw: order, dwm: 'memo' },
      { ok: '017', refused: '网络不畅，再试一下？2', failed: '网络连接故障, 重新试一下2' },
    )
    if (reply) openEditor(reply, item, order, 200, { addToMy: 'no' })
  }

  return { copyToMyShop, edit }
}
