import { backOffice, put } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { ItemCode } from '@/store/catalogue/stockItem'
import type { LabelLayoutField } from '@/store/settings/settings'
import { dispatch } from '@/store/store'

/** The next label is printed with it, whatever the services still send. After a failure only they know where it stands. */
export async function saveLabelField({ id, type, size, x, y }: LabelLayoutField): Promise<void> {
  await dispatch('setLabelFieldOverride', { type })
  await put(backOffice`labels/${await storeDB()}/updateLabelFields`, { id, type, size, x, y }, { query: { id } })
  await dispatch('setLabelFieldOverride', { type, size, x, y })
}

/** An item for a test label; one with a code as long as a real barcode where there is one. */
export async function findTestItem(): Promise<ItemCode | undefined> {
  const filter = {
    labelPrinter: null,
    PLU: null,
    Description: null,
    Department: null,
    SubDep: null,
    Subdep2: null,
    TaxLabels: null,
    Made: null,
    archived: false,
    onlyAvailable: false,
    limit: 50,
    OrderBy: ['Description asc'],
  }
  const items = await dispatch('getAllStock', filter)
  const withCodeOf = (length: number) => items.find(({ PLU }) => String(PLU ?? '').trim().length >= length)
  return (withCodeOf(6) ?? withCodeOf(1))?.PLU
}
