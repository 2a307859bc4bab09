import { markTold } from '@/core/failures/told'
import { useRecord, type Current, type EditedRecord } from '@/core/kit/record/record'
import { showWarning, throwErr } from '@/core/messages/messages'
import { isSet } from '@/core/values/flags'
import { requireRates } from '@/shared/tax/rates'
import { vatRate, withoutVat, withVat } from '@/store/catalogue/prices'
import {
  forEditing,
  newStockItem,
  readyToSave,
  savingProblem,
  type SavingProblem,
  type StockItemRecord,
} from '@/store/catalogue/stockItem'
import { commit, dispatch, getters } from '@/store/store'

/** What the form knows of an item beside its record. */
interface Circumstances {
  /** Undefined while nobody knows. */
  isVatRegistered: boolean | undefined
  /** In percent, as the form shows it. */
  grossProfit: number
  hasPackaging: boolean
}

/** An item in its form. A save answers the item as it was sent. */
export function useEditedItem(plu: string, circumstances: () => Promise<Circumstances>) {
  let isArchivedHere = false

  async function save(record: Current<StockItemRecord>, stored: StockItemRecord): Promise<StockItemRecord> {
    const { isVatRegistered, grossProfit, hasPackaging } = await circumstances()
    const ready = withCostOf(record, readyToSave({ ...record, GP: grossProfit }, isVatRegistered))
    const wasArchived = !isArchivedHere && (isSet(stored.archived) || isSet(stored.Deleted))
    const problem = savingProblem(ready, { wasArchived, hasPackaging, isVatUnknown: isVatRegistered === undefined })
    if (problem) throw told(problem)
    await dispatch('addStockItem', ready)
    isArchivedHere = isSet(ready.archived)
    commit('clearStock')
    return ready
  }

  const item: EditedRecord<StockItemRecord, StockItemRecord> = useRecord(
    {
      // Found by a further barcode, the item is read again by its own code: that barcode may be removed meanwhile.
      read: () => readItem(String(item.isLoaded ? item.value.PLU : plu)),
      save,
      labels: {
        Description: 'Name',
        Description2: 'Description 2 / Uom',
        InclCost: 'Cost Excl',
        SellingIncl: 'Selling Incl',
        minLevel: 'Minimum Stock QTY',
        maxLevel: 'Ideal Stock QTY',
        archived: 'Archive / Delete',
      },
    },
    newStockItem(),
  )
  return item
}

/**
 * A store without VAT sees the cost with VAT alone. That stays when the item gets the label of all others, so what is stored,
 * the cost before VAT, doesn't.
 */
function withCostOf({ TaxLabels }: StockItemRecord, ready: StockItemRecord): StockItemRecord {
  if (ready.TaxLabels === TaxLabels) return ready
  const rate = (label: string) => vatRate(label, getters.getTaxLabels)
  return { ...ready, InclCost: withoutVat(withVat(ready.InclCost, rate(TaxLabels)), rate(ready.TaxLabels)) }
}

function told({ title, text }: SavingProblem): Error {
  const refusal = new Error(text)
  markTold(refusal)
  void (title ? throwErr(text, title) : showWarning(text))
  return refusal
}

async function readItem(plu: string): Promise<StockItemRecord> {
  const [record] = await Promise.all([dispatch('requireItem', plu), requireRates()])
  const item = forEditing(record, getters.getBaseCurrency.id)
  // Some services send the id as a text, which would pass for an unknown currency.
  const currency = getters.getCurrencyById(item.currency)
  return { ...item, currency: currency?.id ?? item.currency }
}
