/*
 * Lets the user pick a line of business and a region, and saves either one. Both choosers go the
 * same way: a picker opens with the current value marked, then `save` shows the new text, sends it
 * in the queue shared by all profile changes, and tells every screen the outcome. Leaving the
 * screen aborts the pickers, but not a request, which gets no signal.
 */
import { reactive, type Ref } from 'vue'
import { alert, toast } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'
import { listOf, type MyDetailRecord, type ServerReply } from '@/server/records'
import { send, useAsk } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import { pickFrom } from '@/ui/pickFrom'
import { pickRegion } from '@/ui/pickRegion'
import { useOffers } from '@/ui/useOffers'
import { inOrder, tellProfile } from './profile'

/** What is chosen on the profile itself. It is saved whether or not the user stays to see it. */
export function useProfileChoices(me: Ref<Partial<MyDetailRecord>>) {
  const { signal } = useScreen()
  const ask = useAsk()
  /** Shows at once, until the server has answered. */
  const chosen = reactive<{ userZhuYing?: string; kefu_shengshi?: string }>({})
  const { offers: businesses, areThere } = useOffers(async (refused) =>
    listOf((await ask('getUserZhuYing', {}, { refused }))?.userZhuYing),
  )

  async function save(field: keyof typeof chosen, text: string, request: () => Promise<ServerReply | undefined>) {
    chosen[field] = text
    const reply = await inOrder(request)
    // Cleared right before the change is told, with no wait between, so the old value doesn't show
    // up for a moment.
    chosen[field] = undefined
    // Without a reply this passes undefined, which makes the screens load the record anew.
    // `userZhuYing` is not among the fields the phone keeps, so only the shown record takes it.
    tellProfile(reply && { [field]: text })
    return reply
  }

  const [chooseBusiness] = oneAtATime(async () => {
    if (!(await areThere())) return
    const current = businesses.value.find(({ text }) => text === me.value.userZhuYing)
    const look = { title: '主营类目', chosen: current && [current.value], signal }
    // A picker left without a choice gives nothing; the empty list then makes `business`
    // undefined.
    const [business] = (await pickFrom(businesses.value, look)) ?? []
    if (!business) return
    const refused = '没更新成功啊, 再试一下吧'
    const reply = await save('userZhuYing', business.text, () =>
      send('updateUserZhuYing_1013', { userZhuYing: business.value }, { refused }),
    )
    if (reply) toast(reply.msg)
  })

  const [chooseRegion] = oneAtATime(async () => {
    const region = await pickRegion({ levels: 2, chosen: me.value.kefu_shengshi?.split(' '), signal })
    if (!region) return
    const [province = '', city = ''] = region
    // Where both levels have the same name it is written once: 北京市 and 北京市 give "北京市", while 广东省
    // and 深圳市 give "广东省 深圳市". The space matters, as the picker's current choice is split at it.
    const kefu_shengshi = province === city ? province : `${province} ${city}`
    const reply = await save('kefu_shengshi', kefu_shengshi, () =>
      send(
        'updateUserInfo_1013',
        { kefu_shengshi, user_sheng: province, user_shi: city },
        {
          refused: () => void alert('没更新成功啊, 再试一下吧'),
          failed: () => void alert('网络连接故障, 重新试一下'),
        },
      ),
    )
    if (reply) toast('省市地区设置成功')
  })

  return { chosen, chooseBusiness, chooseRegion }
}
