import { onMounted } from 'vue'
import { useLoad, type Load } from '@/core/kit/load'

/**
 * A list that its filters and the shared period search for. `ask` says what they hold when the search is started; whatever is typed there
 * afterwards changes nothing before the next one. So a row that is read again, before it is acted on, is looked for where it
 * was found.
 *
 *     const notes = useSearch(() => ({ ...filter }), (asked) => dispatch('getDeliveryNotes', asked), [])
 */
export function useSearch<Asked, Value>(
  ask: () => Asked | Promise<Asked>,
  find: (asked: Asked) => Promise<Value>,
  initial: Value,
  /** Where `ask` has to wait for something: what the filters hold now. */
  criteria: () => unknown = ask,
): Load<Value> {
  const list = useLoad(async (search: { asked?: Asked }) => find((search.asked ??= await ask())), initial, {
    criteria,
    ofPeriod: true,
  })
  const { run } = list
  const start = () => run({})
  onMounted(start)
  return Object.assign(list, { run: start })
}
