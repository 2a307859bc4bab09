/*
 * Checks which rows a search or a load holds after its filter or period has changed, or a read has
 * failed. In the search tests the mock returns the name it was asked for, so the rows themselves
 * tell which filter was used.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import { useLoad, type Load } from '@/core/kit/load'
import { periods } from '@/core/values/dates'
import { setPeriod } from '@/core/values/period'
import { useSearch } from './search'

test('what is typed after a search counts with the next one, not where its rows are read again', async () => {
  const filter = reactive({ name: 'Banda' })
  const find = vi.fn(async ({ name }: { name: string }) => [name])
  let list!: Load<string[]>
  mount({ setup: () => ((list = useSearch(() => ({ ...filter }), find, [])), () => null) })
  await flushPromises()
  filter.name = 'Phiri'
  // The filter already says Phiri, yet reading again asks for Banda; only `run` takes up the new
  // name.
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
  // Checked before the promise is awaited, while the same name is still being looked for.
  expect(list.isOutdated).toBe(false)
  await again

  filter.name = 'Phiri'
  // Only the next call fails, so the retry reaches the mock's usual answer and finds Phiri.
  find.mockRejectedValueOnce(new Error('No connection'))
  await list.run()
  expect([list.isOutdated, list.value]).toEqual([true, ['Banda']])
  await list.retry()
  expect([list.isOutdated, list.value]).toEqual([false, ['Phiri']])
})

test.each([
  { of: 'sales', ofPeriod: true, shown: [] },
  { of: 'tills', ofPeriod: false, shown: ['Till 3'] },
])('when another period fails to load, the $of of the last one are $shown', async ({ ofPeriod, shown }) => {
  // The first read succeeds and each later one fails, so the last line shows whether Till 3 was
  // kept or gave way to the empty list.
  const read = vi.fn().mockResolvedValueOnce(['Till 3']).mockRejectedValue(new Error('No connection'))
  const list = useLoad<string[]>(read, [], { ofPeriod })
  setPeriod(2, periods.thisMonth)
  await list.run()
  setPeriod(7, periods.yesterday)
  await list.run()
  expect(list.value).toEqual(shown)
})
