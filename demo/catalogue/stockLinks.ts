/*
 * Keeps two kinds of links between stock items: recipes, which say what goes into a batch of a
 * made item, and cases, which say how many singles a pack holds. Changes to recipes arrive one at
 * a time, in bulk or as a workbook; all three check an ingredient with `problemWith`, get or
 * create the recipe with `recipeOf`, then write the line with `link`. Answers are worked out from
 * the tables afterwards, so costs follow the items' present cost prices.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { cents, now } from '../world/figures.ts'
import { casesOf, recipesOf, type CaseLink, type Recipe } from './stockRecords.data.ts'
import type { StoreData } from '../world/world.ts'
import { readWorkbook } from '../workbook.ts'
import { itemOf } from './stock.ts'

interface Ingredient {
  linkedProduct: string
  MainProductQty: number
  LinkedProductQty: number
}

/** Recipes and cases. */
export function stockLinkServices({ franchise, onlineSales }: Demo): void {
  onlineSales.get('stock/recipe/:db/list', ({ store }) => ({
    recipes: recipesOf(store).rows.map((recipe) => summary(store, recipe)),
  }))
  onlineSales.put('stock/recipe/:db/bulk', ({ store, body: { recipes, mode } }) => {
    const succeeded: object[] = []
    const failed: { mainPlu: string; reason: string }[] = []
    for (const { mainPlu, madeQty, ingredients } of recipes as {
      mainPlu: string
      madeQty: number
      ingredients: Ingredient[]
    }[]) {
      // The whole list is checked before anything is written, so one bad ingredient fails its
      // recipe and leaves it as it was, while the other recipes of the request still go through.
      const problem = ingredients.map((ingredient) => problemWith(store, mainPlu, ingredient)).find(Boolean)
      if (problem) {
        failed.push({ mainPlu, reason: problem })
        continue
      }
      const recipe = recipeOf(store, mainPlu)
      // REPLACE starts from an empty list; with another mode the new lines join the old ones, and
      // the count answered below covers both.
      if (mode === 'REPLACE') recipe.links = []
      // `madeQty` stands last in the spread, so it wins over a `MainProductQty` that came with the
      // ingredient.
      for (const ingredient of ingredients) link(recipe, { ...ingredient, MainProductQty: madeQty })
      succeeded.push({ mainPlu, ingredientCount: recipe.links.length, totalCost: cost(store, recipe) })
    }
    return {
      totalProcessed: recipes.length,
      totalSucceeded: succeeded.length,
      totalFailed: failed.length,
      succeeded,
      failed,
    }
  })
  onlineSales.delete('stock/recipe/:db/bulk', ({ store, body }) => {
    // The filter does the deleting: `unlink` runs for each pair, and those it answers false for
    // stay in the list. A pair that is sent twice is deleted once and reported once as not found.
    const notFound = (body.links as { mainPlu: string; linkedProduct: string }[]).filter(
      ({ mainPlu, linkedProduct }) => !unlink(store, mainPlu, linkedProduct),
    )
    return { deleted: body.links.length - notFound.length, notFound, failed: [] }
  })
  onlineSales.delete('stock/recipe/:db/recipes', ({ store, body }) => {
    const removed = body.mainPlus.map((plu: string) => recipesOf(store).remove(plu)).filter(Boolean) as Recipe[]
    // Codes without a recipe have dropped out by now, so the mark is taken only from items that
    // did lose one.
    for (const { main } of removed) itemOf(store, main).StockSetting.Made = false
    return {
      deletedRecipes: removed.length,
      linesRemoved: removed.reduce((lines, { links }) => lines + links.length, 0),
    }
  })
  onlineSales.get('stock/recipe/:db/:plu', ({ store, params }) => ingredients(store, params.plu))
  onlineSales.post('stock/recipe/:db/:plu', ({ store, params, body }) => {
    const problem = problemWith(store, params.plu, body)
    if (problem) throw refuse(400, problem)
    link(recipeOf(store, params.plu), body)
    return ingredients(store, params.plu)
  })
  onlineSales.delete('stock/recipe/:db/:plu/:link', ({ store, params }) => {
    if (!unlink(store, params.plu, params.link)) throw refuse(404, 'The ingredient is not in the recipe')
    return ingredients(store, params.plu)
  })
  // Answers the codes of the rows that it could not take.
  franchise.post('recipe/:db', async ({ store, body }) => {
    // A set, because a code can fail on several rows and is answered once.
    const failed = new Set<string>()
    for (const row of await readWorkbook(body.file)) {
      const main = String(row['Main PLU'] ?? '')
      const ingredient = {
        linkedProduct: String(row['Ingredient PLU']),
        MainProductQty: Number(row['Made QTY']),
        LinkedProductQty: Number(row['Ingredient Qty']),
      }
      // A quantity that is missing or is not a number becomes NaN, which is not above zero, so the
      // row fails like one with 0.
      const hasQuantities = ingredient.MainProductQty > 0 && ingredient.LinkedProductQty > 0
      if (hasQuantities && !problemWith(store, main, ingredient)) link(recipeOf(store, main), ingredient)
      else failed.add(main && store.stock.find(ingredient.linkedProduct) ? main : ingredient.linkedProduct)
    }
    return [...failed]
  })

  onlineSales.get('stock/cases/:db/getCaseLinkByItem', ({ store, query }) =>
    casesOf(store)
      .where({ child: query.plu })
      .map((found) => described(store, found)),
  )
  onlineSales.get('stock/cases/:db/:plu', ({ store, params }) => {
    const found = casesOf(store).find(params.plu)
    return found
      ? { success: true, message: '', data: described(store, found) }
      : { success: false, message: 'This item has no case link', data: null }
  })
  onlineSales.post('stock/cases/:db/:plu', ({ store, params: { plu = '' }, body: { child, quantity } }) => {
    if (!store.stock.find(child)) return { success: false, message: `There is no item with the code ${child}` }
    // Looks one level down, too: if B is already a case of A, A can't become a case of B.
    if (plu === child || casesOf(store).find(child)?.child === plu)
      return { success: false, message: 'A case can not hold itself' }
    // Cases are kept by their parent, so the old link goes first and a case holds one kind of item
    // at a time.
    casesOf(store).remove(plu)
    casesOf(store).add({ parent: plu, child, quantity })
    itemOf(store, plu).StockSetting.OfCase = true
    itemOf(store, child).StockSetting.CaseItem = true
    return { success: true, message: 'Linked' }
  })
  onlineSales.delete('stock/cases/:db/:plu', ({ store, params }) => ({
    success: Boolean(casesOf(store).remove(params.plu)),
  }))
  // A single out of a case costs its share of the case.
  onlineSales.put('stock/:db/recalculateItemCost', ({ store, query }) => {
    const item = itemOf(store, query.plu)
    const [found] = casesOf(store).where({ child: item.PLU })
    // A case that costs 120.00 and holds 24 gives a single a cost of 5.00. The first case found
    // counts; without one the item keeps its cost.
    if (found) item.InclCost = cents(itemOf(store, found.parent).InclCost / found.quantity)
    return { success: true, cost: item.InclCost }
  })
}

/**
 * Finds the item's recipe or starts an empty one, and marks the item as made either way. The batch
 * size of 1 stands until `link` writes the real one.
 */
function recipeOf(store: StoreData, plu: unknown): Recipe {
  const item = itemOf(store, plu)
  item.StockSetting.Made = true
  return (
    recipesOf(store).find(item.PLU) ??
    recipesOf(store).add({ main: item.PLU, mainQty: 1, links: [], lastModified: now() })
  )
}

/**
 * Answers the first problem as text, or undefined when the ingredient can be linked. The codes are
 * compared as text, so 100 and "100" are the same item.
 */
function problemWith(store: StoreData, main: unknown, { linkedProduct }: Ingredient): string | undefined {
  if (!store.stock.find(main)) return `There is no item with the code ${main}`
  if (!store.stock.find(linkedProduct)) return `There is no item with the code ${linkedProduct}`
  return String(main) === String(linkedProduct) ? 'An item can not be its own ingredient' : undefined
}

/**
 * Takes out the line for the same ingredient before adding the new one at the end, so an
 * ingredient appears once. The batch size belongs to the whole recipe: linking sugar with 10 made
 * turns a batch of 20 into one of 10, and the other lines keep their quantities.
 */
function link(recipe: Recipe, { linkedProduct, MainProductQty, LinkedProductQty }: Ingredient): void {
  const others = recipe.links.filter(({ linkTo }) => linkTo !== linkedProduct)
  Object.assign(recipe, {
    mainQty: MainProductQty,
    links: [...others, { linkTo: linkedProduct, linkQty: LinkedProductQty }],
    lastModified: now(),
  })
}

/**
 * Answers whether a line was taken out. When nothing matched, the recipe and its date of change
 * stay untouched.
 */
function unlink(store: StoreData, main: unknown, linkedProduct: unknown): boolean {
  const recipe = recipesOf(store).find(main)
  const links = recipe?.links.filter(({ linkTo }) => linkTo !== String(linkedProduct)) ?? []
  if (!recipe || links.length === recipe.links.length) return false
  Object.assign(recipe, { links, lastModified: now() })
  return true
}

/**
 * Prices each line for a whole batch of `mainQty`, not for one piece. An item without a recipe
 * gives an empty list.
 */
function ingredients(store: StoreData, main: unknown) {
  const recipe = recipesOf(store).find(main)
  return (recipe?.links ?? []).map(({ linkTo, linkQty }) => {
    const item = itemOf(store, linkTo)
    return {
      linkTo,
      linkToName: item.Description,
      linkQty,
      linkCost: cents(item.InclCost * linkQty),
      mainQty: recipe!.mainQty,
    }
  })
}

function summary(store: StoreData, recipe: Recipe) {
  const { Description } = itemOf(store, recipe.main)
  return {
    PLU: recipe.main,
    Description,
    ingredientCount: recipe.links.length,
    totalCost: cost(store, recipe),
    lastModified: recipe.lastModified,
  }
}

/**
 * Adds up line costs that are already rounded, so the total agrees with the lines shown. At cost
 * prices of 12, 18 and 25, quantities of 1.2, 0.6 and 0.4 give 14.40 + 10.80 + 10.00 = 35.20. The
 * lines are read from the table by `main`, so the recipe must be stored there.
 */
const cost = (store: StoreData, { main }: Recipe) =>
  cents(ingredients(store, main).reduce((total, { linkCost }) => total + linkCost, 0))
const described = (store: StoreData, found: CaseLink) => ({
  ...found,
  description: itemOf(store, found.child).Description,
})
