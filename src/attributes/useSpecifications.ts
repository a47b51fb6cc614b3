import { shallowRef } from 'vue'
import type { Option } from '@/pages'
import { type GuiGeDef, listOf } from '@/server/records'
import { useAsk } from '@/server/send'
import { useLoaded } from '@/ui/useLoaded'

/** What a product can differ in, such as its size, and the values of that. */
export interface Specification extends Option {
  values: Option[]
}

const specificationOf = ({ ugg_id, ugg_gui_ge_name, guige_zhi_count, guige_zhi }: GuiGeDef): Specification => ({
  id: String(ugg_id),
  name: ugg_gui_ge_name,
  values: listOf(guige_zhi)
    .slice(0, Number(guige_zhi_count))
    .map(({ uggz_id, uggz_zhi_name }) => ({ id: String(uggz_id), name: uggz_zhi_name })),
})

/** The signed-in user's specifications, as the server has them. */
export function useSpecifications() {
  const ask = useAsk()
  const specs = shallowRef<Specification[]>([])

  /** Gives whether the server has sent them. The list stays meanwhile. */
  async function refresh(expected: { signal?: AbortSignal; failed?: false } = { failed: false }): Promise<boolean> {
    const before = specs.value
    const reply = await ask('getUserGuiGe__and_zhi', {}, { refused: false, ...expected })
    if (!reply) return false
    // What has changed meanwhile may be missing in the answer.
    if (specs.value !== before) return refresh(expected)
    specs.value = listOf(reply.list).slice(0, Number(reply.c)).map(specificationOf)
    return true
  }

  return { specs, refresh, ...useLoaded(async (signal) => (await refresh({ signal })) || undefined) }
}
