import { computed, reactive, type Ref } from 'vue'
import type { Specification } from './useSpecifications'

/** So many specifications show their values at once. */
const MOST = 10

/** Of many specifications only those that the user has opened show their values: the last ones stay within reach. */
export function useFolds(specs: Ref<Specification[]>) {
  const opened = reactive(new Set<string>())
  const folds = computed(() => specs.value.length > MOST)

  return {
    folds,
    isOpen: ({ id }: Specification) => !folds.value || opened.has(id),
    open: ({ id }: Specification) => void opened.add(id),
    toggle: ({ id }: Specification) => void (opened.delete(id) || opened.add(id)),
  }
}
