/*
 * Runs `useTickedItems` and `sortAnew` on the demo stock, with loads that answer when the test
 * wants, to see which ticks outlast a new order and which end with their list.
 */
import { expect, it } from 'vitest'
import { ref } from 'vue'
import { useDemo } from '@/testing/demo'
import type { ItemCode } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'
import { sortAnew, useTickedItems } from './tickedItems'

useDemo()

const list = async (limit: number) => (await dispatch('getAllStock', { limit })).map(({ PLU }) => PLU)

it('items stay ticked when their list is sorted twice at once, and so do those ticked before it is there', async () => {
  const [first, second] = await list(2)
  const ticked = useTickedItems<ItemCode>(() => 'eggs', 250)
  ticked.value = [first!, 'no longer listed']
  const answers: ((isNewest: boolean) => void)[] = []
  // Empties the ticks as it begins, like a real load, and stays pending until its entry in
  // `answers` is called.
  function run() {
    ticked.value = []
    return new Promise<boolean>((resolve) => answers.push(resolve))
  }

  // The second sorting begins before the first is answered, so it finds ticks only because the
  // first put them back at once.
  const sortings = [sortAnew({ run }, ticked), sortAnew({ run }, ticked)]
  ticked.value = [...ticked.value, second!]
  answers.forEach((answer, place) => answer(place === 1))
  await Promise.all(sortings)
  expect(ticked.value).toEqual([first, second])
})

it.each([250, 2])(
  'ticks end with their list, be it full at %i or not, and so do those made until the next one is there',
  async (limit) => {
    const [first, second] = await list(2)
    const category = ref('eggs')
    const ticked = useTickedItems<ItemCode>(() => category.value, limit)
    ticked.value = [first!]
    // The category changes in a later microtask, so the tick on the next line still belongs to
    // "eggs".
    const sorting = sortAnew({ run: () => Promise.resolve().then(() => Boolean((category.value = 'milk'))) }, ticked)
    ticked.value = [...ticked.value, second!]
    expect(ticked.value).toEqual([first, second])
    await sorting
    expect(ticked.value).toEqual([])
  },
)
