import { reactive } from 'vue'
import { mdiDeleteOutline } from '@mdi/js'
import { ask, confirmed, goneForGood } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import type { RowAction } from '@/core/kit/list/rowActions'
import { useJointFailure, useLoad } from '@/core/kit/load'
import { useRecord } from '@/core/kit/record/record'
import { showInfo } from '@/core/messages/messages'
import { addressValue } from '@/core/navigation/links/address'
import { currencySymbol, formatCurrency } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { itemsByCode } from '@/shared/itemFields/itemsByCode'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { codeOf, type ComboLine, type SpecialLine } from '@/store/stockWork/specials'
import { dispatch, getters } from '@/store/store'
import { entryOf } from '../specialHeader'

export type Special = Pick<ReturnType<typeof useSpecial>, 'header' | 'put'> & {
  lines: { run: () => Promise<boolean> }
}

/** The special that the address names, with its lines. */
export function useSpecial<Line extends SpecialLine>() {
  const id = addressValue('id')
  const header = useRecord({
    async read() {
      const record = await dispatch('getSpecialByID', id)
      return { ...entryOf(record), ...record }
    },
    save: ({ startDate, startTime, endDate, endTime, ...record }) => {
      const dates = { StartDate: `${startDate} ${startTime}`, EndDate: `${endDate} ${endTime}` }
      return dispatch('updateSpecial', { ...record, ...dates })
    },
  })
  const lines = useLoad(readLines, [])
  const haveBothFailed = useJointFailure(header, lines)
  const actions: RowAction<Line>[] = [{ label: 'Remove', icon: mdiDeleteOutline, danger: true, run: remove }]
  /** The items of the lines, by their codes. */
  const items = reactive(new Map<string, StockItemRecord>())

  async function readLines(): Promise<Line[]> {
    const found = (await dispatch('getItemsBySpecial', id)) as Line[]
    // Prices are in the currency that the item sells in, which its line doesn't name.
    const currencies = await quietly(dispatch('requireCurrencies'))
    if (currencies && currencies.length > 1) await readItems(found)
    return found
  }

  async function readItems(found: Line[]) {
    const codes = [...new Set(found.map(codeOf))].filter((code) => !items.has(code))
    for (const [code, item] of await itemsByCode(codes)) items.set(code, item)
  }

  /**
   * Adds a line, in the place of the one that the item may have already. False when that one stays. One that says the same
   * is what the user wants: it is there already when the answer to its adding was lost.
   */
  async function put(line: SpecialLine): Promise<boolean> {
    const PLU = codeOf(line)
    const ofItem = (await dispatch('getItemsBySpecial', id)).filter((other) => codeOf(other) === PLU)
    const earlier = ofItem.filter((other) => groupOf(other) === groupOf(line))
    if (earlier.some((other) => priceOf(other) === priceOf(line) && quantityOf(other) === quantityOf(line))) return true
    const answer = earlier.length ? await askAbout(earlier, line) : 'add'
    if (answer === 'replace') {
      await dispatch('removeItemsFromSpecial', { specialID: line.specialID, PLU })
      // The code alone decides what is removed, so the item's line in the other group of a combo is added again.
      for (const { id: _id, ...other } of ofItem.filter((one) => !earlier.includes(one)))
        await dispatch('addItemToSpecial', { ...other, group: groupOf(other), specialID: line.specialID } as ComboLine)
    }
    if (answer !== 'leave') await dispatch('addItemToSpecial', line)
    return answer !== 'leave'
  }

  /** Three for K 50 and six for K 90 may well stand side by side. */
  async function askAbout(earlier: SpecialLine[], line: SpecialLine): Promise<'replace' | 'add' | 'leave'> {
    const isOtherQuantity = earlier.every((other) => quantityOf(other) !== quantityOf(line))
    const prices = earlier.map((other) => {
      const price = formatCurrency(priceOf(other), 2, symbolOf(other) || currencySymbol.value).trim()
      return quantityOf(other) ? `${price} for ${quantityOf(other)}` : price
    })
    const { by } = await ask({
      title: 'This item is in the special already',
      text: `Its special price is ${prices.join(', ')}.`,
      icon: 'question',
      confirm: 'Replace',
      deny: isOtherQuantity ? 'Keep Both' : undefined,
      cancel: 'Back',
    })
    return by === 'confirm' ? 'replace' : by === 'deny' ? 'add' : 'leave'
  }

  async function remove(line: Line) {
    const name = 'description' in line ? line.description : line.PluDescription
    const count = lines.value.filter((other) => codeOf(other) === codeOf(line)).length
    const isRemoved = await confirmed({
      title: 'Are you sure?',
      text: goneForGood(count > 1 ? `${name}\nAll ${count} lines of this item will be removed.` : name),
      icon: 'warning',
      confirm: 'Yes, Delete it!',
      cancel: 'Cancel',
      danger: true,
      work: () => dispatch('removeItemsFromSpecial', { specialID: header.value?.id ?? id, PLU: codeOf(line) }),
    })
    if (!isRemoved) return
    await lines.run()
    showInfo('Item removed Successfully')
  }

  const symbolOf = (line: SpecialLine) => getters.getCurrencyById(items.get(codeOf(line))?.currency)?.Symbol

  return { header, lines, haveBothFailed, actions, put, symbolOf }
}

const priceOf = (line: SpecialLine) => toNumber('SpePrice' in line ? line.SpePrice : line.Price)
/** How many trigger a multi-buy. */
const quantityOf = (line: SpecialLine) => ('HowMany' in line ? toNumber(line.HowMany) : undefined)
const groupOf = (line: SpecialLine) => ('group' in line ? (toNumber(line.group) as ComboLine['group']) : undefined)
