import { expect, it } from 'vitest'
import { ref } from 'vue'
import { useDemo } from '@/testing/demo'
import { dispatch, getters } from '@/store/store'
import { sortAnew } from './tickedItems'

useDemo()

it('items stay ticked when their list is sorted twice at once, and so do those ticked before it is there', async () => {
  await dispatch('getAllStock', { limit: 2 })
  const [first, second] = getters.getStock.map(({ PLU }) => PLU)
  const ticked = ref([first!, 'no longer listed'])
  const answers: ((isNewest: boolean) => void)[] = []
  function run() {
    ticked.value = []
    return new Promise<boolean>((resolve) => answers.push(resolve))
  }

  const sortings = [sortAnew({ run }, ticked, 250), sortAnew({ run }, ticked, 250)]
  ticked.value = [...ticked.value, second!]
  answers.forEach((answer, place) => answer(place === 1))
  await Promise.all(sortings)
  expect(ticked.value).toEqual([first, second])
})
