/*
 * Reads, creates, edits and archives the asset accounts of the acting store through the back
 * office. The store's database name is awaited before each request, because it is part of the
 * path. Reading gives back rows, but the writes answer nothing, so a caller has to read again to
 * see what changed.
 */
import { backOffice, getList, post, put } from '@/core/requests/http'
import type { Current } from '@/core/kit/record/record'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import type { AssetCategoryRow } from '@/store/finance/assets'
import type { CategoryEntry } from '../categories/category'

type ChartId = AssetCategoryRow['chart_id']

export async function readAssetCategories(archived: boolean): Promise<AssetCategoryRow[]> {
  return getList(backOffice`assets/${await storeDB()}/getAll`, { query: { archived } })
}

export async function createAssetCategory({ name, currency }: CategoryEntry): Promise<void> {
  await post(backOffice`assets/${await storeDB()}`, { safeName: name, currency, user: await actingUser() })
}

/** The finance menu has an address of its own for this, where the name is called otherwise. */
export async function createAssetCategoryFromMenu({ name, currency }: CategoryEntry): Promise<void> {
  await post(backOffice`assets/${await storeDB()}/`, { assetName: name, currency, user: await actingUser() })
}

export async function editAssetCategory(chartID: ChartId, { name, currency }: Current<CategoryEntry>): Promise<void> {
  // Kept in a variable because the edit needs the name twice, in the path and in the query.
  const DB = await storeDB()
  await put(
    backOffice`assets/${DB}/edit`,
    { safeName: name, user: await actingUser(), chartID, currency },
    { query: { DB } },
  )
}

export async function archiveAssetCategory(chartID: ChartId): Promise<void> {
  const DB = await storeDB()
  // The body stays empty: which account is meant, and that it is to be archived, travels in the
  // query.
  await post(backOffice`assets/${DB}/delete`, {}, { query: { chartID, archived: true, DB } })
}
