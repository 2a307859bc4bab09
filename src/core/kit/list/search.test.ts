import { flushPromises, mount } from '@vue/test-utils'
import { reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import type { Load } from '@/core/kit/load'
import { useSearch } from './search'

test('what is typed after a search counts with the next one, not where its rows are read again', async () => {
  const filter = reactive({ name: 'Banda' })
  const find = vi.fn(async ({ name }: { name: string }) => [name])
  let list!: Load<string[]>
  mount({ setup: () => ((list = useSearch(() => ({ ...filter }), find, [])), () => null) })
  await flushPromises()
  filter.name = 'Phiri'
  expect(await list.readAgain()).toEqual(['Banda'])
  await list.run()
  expect(list.value).toEqual(['Phiri'])
})

test('its rows are outdated only while something else is looked for, and until that is found', async () => {
  const filter = reactive({ name: 'Banda' })
  const find = vi.fn(async ({ name }: { name: string }) => [name])
  let list!: Load<string[]>
  mount({ setup: () => ((list = useSearch(() => ({ ...filter }), find, [])), () => null) })
  await flushPromises()
  const again = list.run()
  expect(list.isOutdated).toBe(false)
  await again

  filter.name = 'Phiri'
  find.mockRejectedValueOnce(new Error('No connection'))
  await list.run()
  expect([list.isOutdated, list.value]).toEqual([true, ['Banda']])
  await list.retry()
  expect([list.isOutdated, list.value]).toEqual([false, ['Phiri']])
})
