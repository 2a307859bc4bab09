import { watch } from 'vue'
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
  localStorage.setItem(await placeOf(name), JSON.stringify(value))
}

export async function recall<Value>(name: string): Promise<Value | null> {
  const text = localStorage.getItem(await placeOf(name))
  return text ? (JSON.parse(text) as Value) : null
}

const placeOf = async (name: string) => `dashboard.${await Storage.getCurrentStoreDB()}.${name}`
