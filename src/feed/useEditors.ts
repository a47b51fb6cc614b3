import { checkIfCanAddNew } from '@/editor/publishing'
import { tellFact } from '@/facts'
import { openPage } from '@/openPage'
import { actionSheet, toast } from '@/platform/dialogs'
import { whileAwaited } from '@/platform/front'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import { KIND_WORDS, kindOf } from '@/server/items'
import type { CanAddReply, SpDetailReply, SpRecord } from '@/server/records'
import { useAsk } from '@/server/send'
import { get_G_CURRENT_APP_NAME, get_G_CURRENT_VERSION_NAME } from '@/server/settings'
import { oneAtATime } from '@/ui/oneAtATime'

export interface EditorOptions {
  /** Whether the server first says if one more item may be published. It then also copies articles by itself. */
  checksQuota?: boolean
}

interface Task {
  addToMy: 'yes' | 'no'
  paramsAddNew?: CanAddReply
}

/** Opens the editors with an item: an own one to change it, another merchant's to make it an own one. */
export function useEditors({ checksQuota = true }: EditorOptions = {}) {
  const ask = useAsk()
  const { signal } = useScreen()

  function openEditor(spDataJson: SpDetailReply, order: string, duration: number, task: Task) {
    const item = spDataJson.sp0
    const isArticle = kindOf(item) === '4'
    const command = {
      spId: String(item.sp_id),
      spDataJson,
      dwx: order,
      dw: KIND_WORDS[kindOf(item)],
      ...task,
    }
    if (isArticle) openPage('fabu_tuiwen', 'showEditSp', command, { id: 'fabu_tuiwen_D', duration })
    else openPage('fabu_shangpin', 'showEditSp', command, { id: 'fabu_shangpinD', duration })
  }

  // The server makes some copies by itself: a second tap would make a second one.
  const [copyToMyShop] = oneAtATime(async (item: SpRecord, order: string) => {
    if ((await actionSheet(['是的'], { title: '确定要复制到我的墨维店铺？', signal })) !== 0) return

    const kind = KIND_WORDS[kindOf(item)]
    const isCopiedByServer = checksQuota && kind === 'tw'
    const wanted = isCopiedByServer ? undefined : whileAwaited()
    const quota = checksQuota ? await checkIfCanAddNew(wanted) : undefined
    if (checksQuota && !quota) return

    const forCopy = {
      dwxxx: kind,
      dwyyy: 'addToWode',
      userToken: store.get('userToken'),
      dtVer: get_G_CURRENT_VERSION_NAME(),
      dtApp: get_G_CURRENT_APP_NAME(),
    }
    const reply = await ask(
      'getSpDetail_0111',
      {
        spId: item.sp_id,
        dw: 'zuixin',
        ...(checksQuota && forCopy),
        u_token: '',
        res: '',
        afterAuth: 'no',
      },
      {
        ...(isCopiedByServer && { ok: false }),
        refused: '网络不畅，再试一下？',
        failed: '网络连接故障, 重新试一下2',
        signal: wanted,
      },
    )
    if (isCopiedByServer) {
      if (reply) toast(reply.msg)
      // Without an answer, too, it may stand there.
      tellFact('itemPublished', {})
    } else if (reply) openEditor(reply, order, 300, { addToMy: 'yes', paramsAddNew: quota })
  })

  async function edit(item: SpRecord, order: string) {
    const reply = await ask(
      'getSpDetail_0111_061122',
      { spId: item.sp_id, dw: order, dwm: 'memo' },
      { refused: '网络不畅，再试一下？2', failed: '网络连接故障, 重新试一下2', signal: whileAwaited() },
    )
    if (reply) openEditor(reply, order, 200, { addToMy: 'no' })
  }

  return { copyToMyShop, edit }
}
