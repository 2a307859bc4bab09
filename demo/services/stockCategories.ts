/*
 * Serves a store's stock categories as flat rows. They are derived from the shared departments
 * catalogue and handed to the store's own table as its starting content.
 */
import type { Demo } from '../demo.ts'
import { departments } from '../shop/catalogue.ts'
import type { StoreData } from '../shop/world.ts'

/**
 * Empty names mark the level: a row without SubCatName is a main category.
 */
export interface Category {
  id: number
  MainCatName: string
  SubCatName: string
  SubCatName2: string
  Franchise: boolean
  Stock: boolean
  zra_commodity: string | null
}

export function stockCategoryServices({ franchise }: Demo): void {
  franchise.get('category/:db/getAll', ({ store }) => categoriesOf(store).rows)
}

/** One row for each main category, each sub category and each level below it. */
export const categoriesOf = (store: StoreData) =>
  store.table<Category>('categories', () => {
    // A main category whose two kinds share one sub but differ in sub2 gives four rows: one main,
    // one sub, since the Set drops the repeat, and two below it.
    const names = Object.entries(departments).flatMap(([main, kinds]) => [
      [main, '', ''],
      ...[...new Set(kinds.map(({ sub }) => sub))].map((sub) => [main, sub, '']),
      ...kinds.filter(({ sub2 }) => sub2).map(({ sub, sub2 }) => [main, sub, sub2]),
    ])
    return names.map(([MainCatName = '', SubCatName = '', SubCatName2 = ''], index) => ({
      id: index + 1, MainCatName, SubCatName, SubCatName2, Franchise: true, Stock: false, zra_commodity: '50100000',
    }))
  })
