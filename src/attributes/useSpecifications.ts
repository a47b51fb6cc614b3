import { ref } from 'vue'
import type { GuiGeDef } from '@/server/records'
import { useSend } from '@/server/send'
import { useLoaded } from '@/ui/useLoaded'

/** The signed-in user's specifications with their values, as the server has them. */
export function useSpecifications() {
  const send = useSend()
  const specs = ref<GuiGeDef[]>([])

  const { state, load } = useLoaded(async (signal) => {
    const reply = await send('getUserGuiGe__and_zhi', {}, { refused: false, signal })
    if (!reply) return
    const list = (reply.list ?? []).slice(0, Number(reply.c))
    specs.value = list.map((spec) => ({
      ...spec,
      guige_zhi: (spec.guige_zhi ?? []).slice(0, Number(spec.guige_zhi_count)),
    }))
    return reply
  })

  return { specs, state, load }
}
