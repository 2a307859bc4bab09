import { computed, onScopeDispose, ref, type WritableComputedRef } from 'vue'
import { router } from '../router'

/**
 * A parameter of the path or a value of the query, as text; '' when the address has none. Read it once: a screen is
 * built anew when it changes.
 *
 *     const code = addressValue('id')
 */
export function addressValue(key: string): string {
  const { params, query } = router.currentRoute.value
  return [params[key] ?? query[key]].flat()[0] ?? ''
}

/**
 * A tab or a filter that lives in the query, so that it outlives a reload. The screen stays when it changes, and "back"
 * doesn't stop at it. The route names the key: `{ viewKeys: ['tab'] }`. With a list, the value is one of the list, the first unless the address says otherwise.
 *
 *     const tab = useAddressState('tab', ['invoices', 'payments'])
 *     const search = useAddressState('search')
 */
export function useAddressState(key: string): WritableComputedRef<string>
export function useAddressState<const Choice extends string>(
  key: string,
  choices: readonly Choice[],
): WritableComputedRef<Choice>
export function useAddressState(key: string, choices?: readonly string[]): WritableComputedRef<string> {
  const usual = choices?.[0] ?? ''
  const inAddress = () => (!choices || choices.includes(addressValue(key)) ? addressValue(key) : usual)
  // A navigation takes its time, and a field must show each key at once.
  const value = ref(inAddress())
  const { path, meta } = router.currentRoute.value
  if (!meta.viewKeys?.includes(key)) throw new Error(`The route of ${path} must name "${key}" in its viewKeys.`)
  const stopFollowing = router.afterEach((to, _from, failure) => {
    if (!failure && to.path === path && !(key in unwritten)) value.value = inAddress()
  })
  onScopeDispose(stopFollowing)
  return computed({
    get: () => value.value,
    set(next) {
      value.value = next
      void writeQuery(key, next === usual ? undefined : next)
    },
  })
}

/** What is on its way into the address. A newer navigation cancels the last, so it takes these along. */
let unwritten: Record<string, string | undefined> = {}

async function writeQuery(key: string, value: string | undefined): Promise<void> {
  const written = (unwritten = { ...unwritten, [key]: value })
  const { path, query, hash } = router.currentRoute.value
  await router.replace({ path, hash, query: { ...query, ...written } }).finally(() => {
    if (unwritten === written) unwritten = {}
  })
}
