import { isAlike, rememberPublished } from '@/editor/published'
import { checkIfCanAddNew } from '@/editor/publishing'
import { tellFact } from '@/facts'
import { openPage } from '@/openPage'
import { actionSheet, toast } from '@/platform/dialogs'
import { whileAwaited } from '@/platform/front'
import { useScreen } from '@/platform/screens'
import { store } from '@/platform/store'
import type { FieldsOf } from '@/server/commands'
import { KIND_WORDS, kindOf } from '@/server/items'
import type { CanAddReply, SpDetailReply, SpRecord } from '@/server/records'
import { send, tellOutcome, useAsk, wordsOr } from '@/server/send'
import { APP_NAME, VERSION_NAME } from '@/server/version'

export interface EditorOptions {
  /** Whether the server first says if one more item may be published. It then also copies articles by itself. */
  checksQuota?: boolean
}

interface Task {
  addToMy: 'yes' | 'no'
  paramsAddNew?: CanAddReply
}

const GONE = wordsOr('网络不畅，再试一下？')
const NO_ANSWER = '网络连接故障, 重新试一下2'

/** Articles that the server was to copy. */
const lookForCopy = rememberPublished(isAlike, 'article')

/** Opens the editors with an item: an own one to change it, another merchant's to make it an own one. */
export function useEditors({ checksQuota = true }: EditorOptions = {}) {
  const ask = useAsk()
  const { signal } = useScreen()

  function openEditor(spDataJson: SpDetailReply, order: string, duration: number, task: Task) {
    const item = spDataJson.sp0
    if (!Number(item?.sp_id)) return GONE(spDataJson)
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

  async function copyToMyShop(item: SpRecord, order: string) {
    if ((await actionSheet(['是的'], { title: '确定要复制到我的墨维店铺？', signal })) !== 0) return
    await (checksQuota && kindOf(item) === '4' ? copyArticle(item) : copyInEditor(item, order))
  }

  /** What the server has to know of an item that is to be copied. */
  const copyOf = (item: SpRecord): FieldsOf<'getSpDetail_0111'> => ({
    spId: item.sp_id,
    dw: 'zuixin',
    ...(checksQuota && {
      dwxxx: KIND_WORDS[kindOf(item)],
      dwyyy: 'addToWode',
      userToken: store.get('userToken'),
      dtVer: VERSION_NAME,
      dtApp: APP_NAME,
    }),
    u_token: '',
    res: '',
    afterAuth: 'no',
  })

  /** The server does that by itself, and says what has become of it. */
  async function copyArticle(article: SpRecord) {
    const last = await lookForCopy(article.sp_id)
    if (!last) return toast(NO_ANSWER)
    if (last.arrived.length) {
      last.forget()
      return toast('这篇推文已经在您的店铺里')
    }
    if (!(await checkIfCanAddNew())) return
    const copy = () => send('getSpDetail_0111', copyOf(article), { ok: false, failed: NO_ANSWER })
    const { doc_type, sp_name } = article
    const reply = await last.attempt({ doc_type, sp_name }, copy)
    if (reply) tellOutcome(reply, '已添加到您的店铺')
    // Without an answer, too, it may stand there.
    tellFact('itemPublished', {})
  }

  async function copyInEditor(item: SpRecord, order: string) {
    const wanted = whileAwaited()
    const paramsAddNew = checksQuota ? await checkIfCanAddNew(wanted) : undefined
    if (checksQuota && !paramsAddNew) return
    const reply = await ask('getSpDetail_0111', copyOf(item), { refused: GONE, failed: NO_ANSWER, signal: wanted })
    if (reply) openEditor(reply, order, 300, { addToMy: 'yes', paramsAddNew })
  }

  async function edit(item: SpRecord, order: string) {
    const reply = await ask(
      'getSpDetail_0111_061122',
      { spId: item.sp_id, dw: order, dwm: 'memo' },
      { refused: GONE, failed: NO_ANSWER, signal: whileAwaited() },
    )
    if (reply) openEditor(reply, order, 200, { addToMy: 'no' })
  }

  return { copyToMyShop, edit }
}
