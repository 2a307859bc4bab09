import { franchise, getList, post } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import type { MassUpdateRequest, Scope } from './updates'

export async function postMassUpdate(update: MassUpdateRequest): Promise<void> {
  const { type, allItems, mainCategory, subCategory, sub2Category } = update
  const items = allItems ? 'all items' : [mainCategory, subCategory, sub2Category].join('/')
  await post(franchise`massupdates/${await storeDB()}`, update, { books: `Update of ${type} for ${items}` })
}

export async function readScaleItems({ allItems, ...categories }: Scope): Promise<StockItemRecord[]> {
  const query = Object.fromEntries(Object.entries(categories).filter(([, name]) => name && !allItems))
  return getList(franchise`scale-items/${await storeDB()}`, { query, orEmpty: true })
}

/** Answers the codes that the service could not take. */
export async function postRecipeWorkbook(workbook: File): Promise<string[]> {
  const form = new FormData()
  form.append('file', workbook)
  const failed = await post<string[] | null>(franchise`recipe/${await storeDB()}`, form, {
    expect: 'list',
    orEmpty: true,
  })
  return Array.isArray(failed) ? failed : []
}
