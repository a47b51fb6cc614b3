import type { Ref } from 'vue'
import { alert, toast } from '@/platform/dialogs'
import { useScreen } from '@/platform/screens'
import type { MyDetailRecord } from '@/server/records'
import { send, useSend } from '@/server/send'
import { oneAtATime } from '@/ui/oneAtATime'
import { pickFrom } from '@/ui/pickFrom'
import { pickRegion } from '@/ui/pickRegion'
import { useOffers } from '@/ui/useOffers'
import { inOrder, updateUserInfo } from './profile'

/** What is chosen on the profile itself. A choice shows at once, and is saved whether or not the user stays to see it. */
export function useProfileChoices(
  me: Ref<Partial<MyDetailRecord>>,
  change: (changed: Partial<MyDetailRecord>) => void,
) {
  const { signal } = useScreen()
  const ask = useSend()
  const { offers: businesses, areThere } = useOffers(
    async (refused) => (await ask('getUserZhuYing', {}, { refused }))?.userZhuYing,
  )

  const [chooseBusiness] = oneAtATime(async () => {
    if (!(await areThere())) return
    const current = businesses.value.find(({ text }) => text === me.value.userZhuYing)
    const chosen = current && [current.value]
    const [business] = (await pickFrom(businesses.value, { title: '主营类目', chosen, signal })) ?? []
    if (!business) return
    change({ userZhuYing: business.text })
    const refused = '没更新成功啊, 再试一下吧'
    const reply = await inOrder(() => send('updateUserZhuYing_1013', { userZhuYing: business.value }, { refused }))
    if (reply) toast(reply.msg)
  })

  const [chooseRegion] = oneAtATime(async () => {
    const region = await pickRegion({ levels: 2, chosen: me.value.kefu_shengshi?.split(' '), signal })
    if (!region) return
    const [province = '', city = ''] = region
    const kefu_shengshi = province === city ? province : `${province} ${city}`
    change({ kefu_shengshi })
    const reply = await inOrder(() =>
      send(
        'updateUserInfo_1013',
        { kefu_shengshi, user_sheng: province, user_shi: city },
        {
          refused: () => void alert('没更新成功啊, 再试一下吧'),
          failed: () => void alert('网络连接故障, 重新试一下'),
        },
      ),
    )
    if (!reply) return
    updateUserInfo({ kefu_shengshi }, 'kefu_shengshiDiv')
    toast('省市地区设置成功')
  })

  return { chooseBusiness, chooseRegion }
}
