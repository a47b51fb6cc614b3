import { ref } from 'vue'
import { useScreen } from '@/platform/screens'
import type { GuiGeDef } from '@/server/records'
import { useSend } from '@/server/send'
import { useLoaded } from '@/ui/useLoaded'

/** The signed-in user's specifications with their values, as the server has them. */
export function useSpecifications() {
  const screen = useScreen()
  const send = useSend()
  const specs = ref<GuiGeDef[]>([])

  /** After a change without a good answer, which may have been made all the same. The list stays meanwhile. */
  async function refresh(signal = screen.signal) {
    const reply = await send('getUserGuiGe__and_zhi', {}, { refused: false, signal })
    if (!reply) return
    const list = (reply.list ?? []).slice(0, Number(reply.c))
    specs.value = list.map((spec) => ({
      ...spec,
      guige_zhi: (spec.guige_zhi ?? []).slice(0, Number(spec.guige_zhi_count)),
    }))
    return reply
  }

  return { specs, refresh, ...useLoaded(refresh) }
}
