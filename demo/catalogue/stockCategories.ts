/*
 * Keeps a store's categories on up to three levels and moves its stock along with them. A category
 * row holds its whole path by name, and an item repeats the same path in Department, SubDep and
 * Subdep2, with no number joining the two. Renaming and deleting therefore have to work on both
 * tables, with levels and itemLevels saying which fields belong together. Other stores of the
 * group read the names through below.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { departments } from './catalogue.data.ts'
import type { StoreData } from '../world/world.ts'
import { isBelow } from './stock.ts'

/**
 * A row for a higher level leaves the names under it empty: 'Groceries', '', '' is the main
 * category itself.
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

export function stockCategoryServices({ franchise, world }: Demo): void {
  franchise.get('category/:db/getAll', ({ store }) => categoriesOf(store).rows)
  franchise.get('category/maindb/searchZRACatgeories', ({ query }) => {
    // Without a name the text is empty, which every entry contains, so the whole list is returned.
    const text = (query.name ?? '').toLowerCase()
    return commodities.filter(({ Commodity, Commodity_Title }) =>
      `${Commodity} ${Commodity_Title}`.toLowerCase().includes(text),
    )
  })
  franchise.post('category/:db', ({ store, body: { franchise: Franchise, ...body } }) => {
    const category: Category = {
      ...body,
      SubCatName: body.SubCatName ?? '',
      SubCatName2: body.SubCatName2 ?? '',
      Franchise,
    }
    // Two categories are the same if all three names agree, whatever their letter case. The row
    // being edited is left out by its id, so it can keep its name; a new category without an id is
    // compared with every row.
    const same = categoriesOf(store).rows.find(
      (row) =>
        row.id !== body.id && levels.every((level) => row[level].toLowerCase() === category[level].toLowerCase()),
    )
    if (same) throw refuse(409, 'Department already exists !')
    const known = categoriesOf(store).find(body.id)
    // An id that isn't known is replaced by the next free one.
    if (!known) return categoriesOf(store).add({ ...category, id: categoriesOf(store).nextId() })
    // Must run before the assignment below, because it still needs the old names to find the rows
    // and items that belong to this category.
    rename(store, known, category)
    return Object.assign(known, category)
  })
  franchise.post('category/:db/moveBetweenCategories', ({ store, body }) => {
    const to = { Department: body.mainCategory, SubDep: body.subCategory, Subdep2: body.sub2Category }
    for (const plu of body.plus) store.stock.change(plu, to)
    return { success: true }
  })

  // What other stores of the group see of a store's categories.
  const below = (
    customer: unknown,
    level: 'MainCatName' | 'SubCatName' | 'SubCatName2',
    fits: (row: Category) => boolean = () => true,
  ) => {
    const branch = world.branchOf(customer)
    if (!branch) throw refuse(404, `There is no store ${customer}`)
    // A name occurs in one row for each category under it, so the Set reduces it to a single
    // entry.
    return [
      ...new Set(
        categoriesOf(branch)
          .rows.filter(fits)
          .map((row) => row[level]),
      ),
    ]
  }
  franchise.get('franchise/department/:customer/maindep', ({ params }) => below(params.customer, 'MainCatName'))
  franchise.get('franchise/department/:customer/subdep/:main', ({ params: { customer, main } }) =>
    below(customer, 'SubCatName', ({ MainCatName }) => MainCatName === main),
  )
  franchise.get('franchise/department/:customer/subdep2/:main/:sub', ({ params: { customer, main, sub } }) =>
    below(customer, 'SubCatName2', ({ MainCatName, SubCatName }) => MainCatName === main && SubCatName === sub),
  )
  franchise.delete(
    'category/:db/deleteCategory',
    ({ store, query: { mainCategory = '', subCategory, sub2Category, archiveStock } }) => {
      // A level that wasn't sent fits everything in isBelow: with only a main category, all its
      // sub categories go too.
      const removed = { Department: mainCategory, SubDep: subCategory, Subdep2: sub2Category }
      const table = categoriesOf(store)
      table.rows = table.rows.filter(
        ({ MainCatName, SubCatName, SubCatName2 }) =>
          !isBelow({ Department: MainCatName, SubDep: SubCatName, Subdep2: SubCatName2 }, removed),
      )
      // The items are kept and only archived, and only on request; otherwise they stay on sale
      // under the names of the removed category.
      if (archiveStock === 'true') for (const item of store.stock.rows) if (isBelow(item, removed)) item.archived = true
      return { success: true }
    },
  )
}

/**
 * Runs from the top down; rename relies on this order to find the deepest level and those above
 * it.
 */
const levels = ['MainCatName', 'SubCatName', 'SubCatName2'] as const
const itemLevels = { MainCatName: 'Department', SubCatName: 'SubDep', SubCatName2: 'Subdep2' } as const

/** The levels below a renamed category, and its items, go with it. */
function rename(store: StoreData, old: Category, changed: Category): void {
  // The deepest filled name tells the level of the category: 'Groceries', 'Staples', '' is a
  // SubCatName. At least one name has to be filled.
  const level = levels.findLast((name) => old[name])!
  // Includes the level itself. If Staples becomes Basics, the row Groceries / Staples / Rice &
  // Pasta and its items change, while a Staples under another main category stays as it is.
  const above = levels.slice(0, levels.indexOf(level) + 1)
  const from = old[level]
  // The renamed row is passed over, since the caller assigns its new names afterwards.
  for (const row of categoriesOf(store).rows)
    if (row !== old && above.every((name) => row[name] === old[name])) row[level] = changed[level]
  for (const item of store.stock.rows) {
    if (item[itemLevels[level]] === from && above.every((name) => item[itemLevels[name]] === old[name]))
      item[itemLevels[level]] = changed[level]
  }
}

/** A few of the revenue authority's thousands. */
const commodities = [
  ['50100000', 'Food and beverages'],
  ['50110000', 'Meat and poultry products'],
  ['50130000', 'Dairy products and eggs'],
  ['50180000', 'Bread and bakery products'],
  ['50200000', 'Beverages'],
  ['50220000', 'Cereal and pulse products'],
  ['50300000', 'Fresh fruits'],
  ['50400000', 'Fresh vegetables'],
  ['53130000', 'Personal care products'],
  ['47130000', 'Cleaning supplies'],
  ['52150000', 'Kitchenware'],
  ['14110000', 'Paper products'],
].map(([Commodity, Commodity_Title]) => ({ Commodity, Commodity_Title }))

/** One row for each main category, each sub category and each level below it. */
export const categoriesOf = (store: StoreData) =>
  store.table<Category>('categories', () => {
    // Groceries gives 13 rows: itself, four different sub categories and eight third levels. The
    // Set is needed because Staples stands in three entries of the table, and an empty sub2 makes
    // no row. The ids count on across departments, so Beverages starts at 14.
    const names = Object.entries(departments).flatMap(([main, kinds]) => [
      [main, '', ''],
      ...[...new Set(kinds.map(({ sub }) => sub))].map((sub) => [main, sub, '']),
      ...kinds.filter(({ sub2 }) => sub2).map(({ sub, sub2 }) => [main, sub, sub2]),
    ])
    return names.map(([MainCatName = '', SubCatName = '', SubCatName2 = ''], index) => ({
      id: index + 1,
      MainCatName,
      SubCatName,
      SubCatName2,
      Franchise: true,
      Stock: false,
      zra_commodity: '50100000',
    }))
  })
