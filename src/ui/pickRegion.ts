import { toast } from '@/platform/dialogs'
import { whileAwaited } from '@/platform/front'
import { type Choice, pickFrom } from './pickFrom'

interface Picking {
  /** Province and city, or with their district. */
  levels: 2 | 3
  /** The names to begin with. */
  chosen?: string[]
  signal?: AbortSignal
}

/** No cities: the places that are counted under them belong to none. */
const NO_CITIES = ['县', '省直辖县', '自治区直辖县级行政区划']

const upTo = (levels: number, regions: Choice[]): Choice[] =>
  regions
    .flatMap((region) => (NO_CITIES.includes(region.text) ? region.children! : region))
    .map(({ value, text, children = [] }) =>
      levels > 1 ? { value, text, children: upTo(levels - 1, children) } : { value, text },
    )

function valuesOf([name, ...rest]: string[], regions: Choice[] = []): string[] {
  const region = regions.find(({ text }) => text === name)
  return region ? [region.value, ...valuesOf(rest, region.children)] : []
}

/** Lets the user choose a region of the country. Gives the names of its levels, or nothing when they changed their mind. */
export async function pickRegion({ levels, chosen = [], signal }: Picking): Promise<string[] | undefined> {
  const wanted = whileAwaited()
  const data = await import('@vant/area-data').catch(() => toast('网络连接故障, 重新试一下'))
  if (!data || wanted.aborted) return
  const regions = upTo(levels, data.useCascaderAreaData())
  const picked = await pickFrom(regions, { title: '所在地区', chosen: valuesOf(chosen, regions), signal })
  return picked?.map(({ text }) => text)
}
