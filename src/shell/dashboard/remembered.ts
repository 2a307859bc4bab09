import { watch } from 'vue'
import { stored } from '@/core/storage/stored'
import type { Load } from '@/core/kit/load'
import { Storage } from '@/core/storage/storage'

/**
 * Shows what a load brought last time while it is under way, so that the dashboard stands as soon as it opens. What is
 * remembered belongs to one store and goes when the store is left.
 */
export function remembered<Value, Arguments extends unknown[]>(
  load: Load<Value, Arguments>,
  name: string,
  isKept = () => true,
): Load<Value, Arguments> {
  void recall<Value>(name).then((last) => {
    if (last !== null && !load.isLoaded) load.value = last
  })
  watch(
    () => load.value,
    (value) => load.isLoaded && isKept() && void remember(name, value),
  )
  return load
}

export async function remember(name: string, value: unknown): Promise<void> {
  const place = await placeOf(name)
  place.write(value)
}

export async function recall<Value>(name: string): Promise<Value | null> {
  return (await placeOf(name)).read<Value>()
}

const placeOf = async (name: string) => stored.dashboard(await Storage.getCurrentStoreDB(), name)
