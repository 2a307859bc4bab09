import { watch } from 'vue'
import { stored } from '@/core/storage/stored'
import type { Load } from '@/core/kit/load'
import { getters } from '@/store/store'

/**
 * Shows what a load brought last time while it is under way, so that the dashboard stands as soon as it opens. What is
 * remembered belongs to one store and goes when the store is left.
 */
export function remembered<Value, Arguments extends unknown[]>(
  load: Load<Value, Arguments>,
  name: string,
  isKept = () => true,
): Load<Value, Arguments> {
  load.value = recall<Value>(name) ?? load.value
  watch(
    () => load.value,
    (value) => load.isLoaded && isKept() && remember(name, value),
  )
  return load
}

export const remember = (name: string, value: unknown) => placeOf(name).write(value)

export const recall = <Value>(name: string) => placeOf(name).read<Value>()

const placeOf = (name: string) => stored.dashboard(getters.getCurrentStore?.StoreDB, name)
