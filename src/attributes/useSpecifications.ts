import { ref } from 'vue'
import type { GuiGeDef } from '@/server/records'
import { useSend } from '@/server/send'

/** The signed-in user's specifications with their values, as the server has them. */
export function useSpecifications() {
  const send = useSend()
  const specs = ref<GuiGeDef[]>([])
  const state = ref<'loading' | 'ready' | 'failed'>('loading')

  async function load() {
    state.value = 'loading'
    const reply = await send('getUserGuiGe__and_zhi', {}, { refused: false })
    state.value = reply ? 'ready' : 'failed'
    if (!reply) return
    const list = (reply.list ?? []).slice(0, Number(reply.c))
    specs.value = list.map((spec) => ({
      ...spec,
      guige_zhi: (spec.guige_zhi ?? []).slice(0, Number(spec.guige_zhi_count)),
    }))
  }

  return { specs, state, load }
}
