import { type GuiGeSet, listOf, type SpGuiGe, type SpGuiGeList } from '@/server/records'
import type { Specification } from './useSpecifications'

type Entry = GuiGeSet['gg_list'][number]

/**
 * Every combination of the chosen values, the first specification's varying slowest. A specification without a chosen
 * value is in none of them; without any value at all there is no combination.
 */
export function combinationsOf(specs: Specification[], isChosen: (valueId: string) => boolean): GuiGeSet[] {
  const chosen = specs
    .map(({ id: gg_id, name: gg_name, values }) =>
      values
        .filter(({ id }) => isChosen(id))
        .map(({ id, name }): Entry => ({ gg_id, gg_name, gg_zhi_id: id, gg_zhi_name: name })),
    )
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

/** The models that an item comes in, out of its `sp_gui_ges`. Older lists are bare rows. */
export function modelsOf(specifications: string): SpGuiGe[] {
  try {
    const list: SpGuiGeList | SpGuiGe[] = JSON.parse(specifications)
    if (!('all_guige_c' in list)) return listOf(list)
    return listOf(list.all_guige_list).slice(0, Number(list.all_guige_c) || 0)
  } catch {
    return []
  }
}
