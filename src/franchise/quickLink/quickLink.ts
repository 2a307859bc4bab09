import { isSet } from '@/core/values/flags'
import type { CaseLinkRow, LinkBranchRecord, MainStoreItemRow } from '@/store/franchise/franchiseTemplates'

export interface CategoryFilter {
  categoryMain: string
  categorySub: string
  categorySub2: string
}

/** Case quantities as they were typed, by item code: null for an entry that can't be taken. */
export type CaseQuantities = Record<string, number | null>

export const noCategories: CategoryFilter = { categoryMain: '', categorySub: '', categorySub2: '' }

export const itemIdOf = ({ itemId, plu }: MainStoreItemRow) => String(itemId || plu || '')

/** What each level offers under the choices above it. A path is "Main / Sub / Sub2". */
export function categoryOptions(paths: string[], { categoryMain, categorySub }: CategoryFilter) {
  const levels = paths.map((path) => path.split(' / '))
  const namesAt = (level: number, rows: string[][]) => [...new Set(rows.flatMap((row) => row[level] || []))].sort()
  return {
    mains: namesAt(0, levels),
    subs: namesAt(
      1,
      levels.filter(([main]) => main === categoryMain),
    ),
    sub2s: namesAt(
      2,
      levels.filter(([, sub]) => sub === categorySub),
    ),
  }
}

/** One mark for each store of an item's link status. */
export function linkChips(linkedStores: Record<string, boolean>, branches: LinkBranchRecord[]) {
  const nameOf = (id: string) => branches.find(({ storeId }) => String(storeId) === id)?.storeName
  const names = Object.keys(linkedStores).flatMap((id) => nameOf(id) || [])
  return Object.entries(linkedStores).map(([storeId, flag]) => {
    const name = nameOf(storeId)
    const storeShortName = (name?.slice(sharedStart(name, names)) || storeId).slice(0, 3).toUpperCase() || 'B'
    return { storeId, isLinked: isSet(flag), storeName: name || storeId, storeShortName }
  })
}

/**
 * The length of the first words that a name has in common with another one: a chain's name would give every branch the same
 * three letters. A store room may well be called otherwise.
 */
function sharedStart(name: string, names: string[]): number {
  const wordStarts = [...name.matchAll(/ (?=\S)/g)].map(({ index }) => index + 1)
  const others = names.filter((other) => other !== name)
  return wordStarts.findLast((end) => others.some((other) => other.startsWith(name.slice(0, end)))) ?? 0
}

/** The case links of the selected items with their quantities as typed. Of two rows for one item the later counts. */
export function caseLinksOf(rows: CaseLinkRow[], itemIds: string[], quantities: CaseQuantities) {
  const links: Record<string, CaseLinkRow> = {}
  for (const row of rows.filter(({ itemPlu }) => itemIds.includes(String(itemPlu)))) {
    const typed = quantities[row.itemPlu]
    links[row.itemPlu] = typed === undefined ? row : { ...row, caseQty: typed ?? undefined }
  }
  return links
}

/** A case that holds less than one item, or an unknown number of them. */
export function caseWithoutQuantity(links: Record<string, CaseLinkRow>): CaseLinkRow | undefined {
  return Object.values(links).find(({ itemType, caseQty }) => itemType === 'OfCase' && !(Number(caseQty) >= 1))
}
