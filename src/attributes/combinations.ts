import type { GuiGeDef, GuiGeSet, Id } from '@/server/records'

type Entry = GuiGeSet['gg_list'][number]

const entryOf = (spec: GuiGeDef, value: GuiGeDef['guige_zhi'][number]): Entry => ({
  gg_id: String(spec.ugg_id),
  gg_name: spec.ugg_gui_ge_name,
  gg_zhi_id: String(value.uggz_id),
  gg_zhi_name: value.uggz_zhi_name,
})

/**
 * Every combination of the chosen values, the first specification's varying slowest. A specification without a chosen
 * value is in none of them; without any value at all there is no combination.
 */
export function combinationsOf(specs: GuiGeDef[], isChosen: (valueId: Id) => boolean): GuiGeSet[] {
  const chosen = specs
    .map((spec) => spec.guige_zhi.filter(({ uggz_id }) => isChosen(uggz_id)).map((value) => entryOf(spec, value)))
    .filter((values) => values.length)
  if (!chosen.length) return []
  const lists = chosen.reduce<Entry[][]>(
    (before, values) => before.flatMap((entries) => values.map((value) => [...entries, value])),
    [[]],
  )
  return lists.map((gg_list) => ({ c: gg_list.length, gg_list }))
}

/** A combination as people read it. */
export const namesIn = ({ c, gg_list }: GuiGeSet) =>
  gg_list
    .slice(0, Number(c))
    .map(({ gg_zhi_name }) => gg_zhi_name)
    .join(',')
