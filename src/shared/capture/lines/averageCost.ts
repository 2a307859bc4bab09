import { reactive, ref, shallowRef, type Ref } from 'vue'
import { toNumber } from '@/core/values/numbers'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { averageCost, type LineFigure } from './lines'
import { readLastCosts, type LastCostRow } from '../requests'

/** The last costs and the average cost of the line being entered. When they can't be read there are none. */
export function useAverageCost(line: Ref<GrvLine | null>) {
  const lastCosts = shallowRef<LastCostRow[]>([])
  const amount = ref<number | null>(null)
  let newest: Promise<unknown> | undefined
  let countsDelivery = false

  async function load(supplier: string) {
    lastCosts.value = []
    amount.value = null
    const request = readLastCosts(line.value!.PLU, supplier).catch(() => null)
    newest = request
    const rows = await request
    if (!rows || request !== newest) return
    lastCosts.value = rows
    recount()
  }

  /**
   * A typed line cost always moves the average; quantity and costs only for an item that came from this supplier before, or
   * whose delivery is part of the average already: a mistyped cost must not outlast its correction.
   */
  function follow(figure: LineFigure) {
    const mayMove = ['receivedQty', 'unitCost', 'exclCost'].includes(figure)
    if (figure === 'lineCost' || (mayMove && (countsDelivery || lastCosts.value.length > 0))) recount()
  }

  function recount() {
    amount.value = line.value && averageCost(line.value)
    countsDelivery ||= toNumber(line.value?.receivedQty) > 0
  }

  return reactive({ amount, lastCosts, load, follow, arrived: () => newest })
}
