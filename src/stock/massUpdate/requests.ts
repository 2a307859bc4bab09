/*
 * Shapes what the mass updates send: an update as the body, a scope as a query, a workbook as form
 * data. Both posts ask for the store's database as they are sent.
 */
import { franchise, post } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { MassUpdateRequest, Scope } from './updates'

export async function postMassUpdate(update: MassUpdateRequest): Promise<void> {
  const { type, allItems, mainCategory, subCategory, sub2Category } = update
  // Levels that weren't chosen keep their slash: "Drinks" alone reads "Drinks//".
  const items = allItems ? 'all items' : [mainCategory, subCategory, sub2Category].join('/')
  await post(franchise`massupdates/${await storeDB()}`, update, { books: `Update of ${type} for ${items}` })
}

/** As the service of the scale's items takes it. */
export function scaleQuery({ allItems, ...categories }: Scope): Record<string, string> {
  // The names travel even while allItems is on, so they are dropped here, or they would narrow the
  // query.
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
