import { franchise, post } from '@/core/requests/http'
import { quietly } from '@/core/failures/errorHandler'
import { storeDB } from '@/core/storage/currentSession'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'
import type { MassUpdateRequest, Scope } from './updates'

export async function postMassUpdate(update: MassUpdateRequest): Promise<void> {
  const { type, allItems, mainCategory, subCategory, sub2Category } = update
  const items = allItems ? 'all items' : [mainCategory, subCategory, sub2Category].join('/')
  await post(franchise`massupdates/${await storeDB()}`, update, { books: `Update of ${type} for ${items}` })
}

/**
 * The service changes the items of a whole category at once, and nothing brings back what they had. So what an update does
 * to them is worked out beforehand, and asked about where it harms. Undefined where they can't be had: an update can do
 * without.
 */
export async function readItems({ allItems, ...names }: Scope): Promise<StockItemRecord[] | undefined> {
  const { mainCategory, subCategory, sub2Category } = names
  const levels = { Department: mainCategory, SubDep: subCategory, Subdep2: sub2Category }
  const chosen = allItems ? { Department: null, SubDep: null, Subdep2: null } : levels
  const anyWord = { PLU: null, Description: null, TaxLabels: null, Made: null }
  return quietly(dispatch('getAllStock', { ...anyWord, ...chosen, archived: false, limit: 15000 }))
}

/** As the service of the scale's items takes it. */
export function scaleQuery({ allItems, ...categories }: Scope): Record<string, string> {
  return Object.fromEntries(Object.entries(categories).filter(([, name]) => name && !allItems))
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
