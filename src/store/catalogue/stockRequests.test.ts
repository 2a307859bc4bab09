/*
 * Runs the store's actions against the demo services and checks how they fail and what they send.
 * The `actions` table pairs an action's name with a function that builds its payload; one test
 * goes through all of it, and `run` reuses the same payloads for the table of expected requests. A
 * failure has to reach the caller as an error with the service's own words, without the error
 * presenter being called. The overview of expiring stock is tested apart, since it resolves to
 * null instead.
 */
import { beforeEach, expect, test, vi, type MockInstance } from 'vitest'
import { ErrorUxPresenter } from '@/core/failures/present'
import { casesOf } from '@demo/catalogue/stockRecords.data'
import { useDemo } from '@/testing/demo'
import { employee, itSends, workstation } from '@/testing/requestTables'
import { newStockItem } from './stockItem'
import { dispatch as typedDispatch } from '@/store/store'

const demo = useDemo()
/**
 * The cast drops the typing by action name, so that names and payloads can come from a table.
 */
const dispatch = typedDispatch as (name: string, payload?: unknown) => Promise<unknown>
const item = (index = 0) => demo.world.storeOf(undefined).stock.rows[index]!
/**
 * Producing and reading a recipe need an item marked as made, which the first row needn't be.
 */
const made = () => demo.world.storeOf(undefined).stock.rows.find(({ StockSetting }) => StockSetting.Made)!

/** Every action that asks a service, with a payload that the services accept. */
const actions: Record<string, () => unknown> = {
  syncStockToZra: () => undefined,
  fetchExpiringBatches: () => undefined,
  getAllStock: () => ({ limit: 5 }),
  browseStockByCursor: () => undefined,
  miniSearchStock: () => 'rice',
  getItemByPLU: () => item().PLU,
  addStockItem: newStockItem,
  validateItemCode: () => 'NEW',
  getQtyInFranchise: () => item().PLU,
  getOrderLocations: () => undefined,
  setItemImage: () => ({ plu: item().PLU, imageBase64: 'x' }),
  getZraSupportedCountries: () => undefined,
  getZraSupportedUnitsOfMeasure: () => undefined,
  getZraSupportedPackaging: () => undefined,
  // With all requests refused, the one for the label data fails first. A refused layout alone
  // would not do: `laidOut` catches that and prints anyway.
  getLabelPrintData: () => ({ plu: item().PLU, copies: 2, printer: 'Zebra' }),
  printLabels: () => ({ printer: 'Zebra', printData: null }),
  processAdjustment: () => ({ plu: item().PLU, qty: 1, adjustmentType: 0 }),
  massUpdatePrices: () => ({ items: [{ PLU: item().PLU, cost: 5, price: 8 }] }),
  estimateMassPriceChunked: () => undefined,
  applyMassPriceChunked: () => ({ chunkId: 'mp-1', createdBy: 'Chanda' }),
  massArchiveStock: () => [item().PLU],
  searchSpecials: () => ({ archived: false }),
  getSpecialByID: () => 1,
  createSpecial: () => ({ Name: 'Easter', Type: 'Discount' }),
  updateSpecial: () => ({ id: 1, Name: 'Easter' }),
  deleteSpecial: () => 1,
  getItemsBySpecial: () => 1,
  addItemToSpecial: () => ({ specialID: 1, Plu: item().PLU }),
  removeItemsFromSpecial: () => ({ specialID: 1, PLU: item(3).PLU }),
  searchZraCategories: () => 'dairy',
  createUpdateMain: () => ({ MainCatName: 'toys' }),
  createMainCategory: () => ({ MainCatName: 'toys' }),
  editMainCategory: () => ({ id: 1, MainCatName: 'toys' }),
  createSubCategory: () => ({ MainCatName: 'toys', SubCatName: 'dolls' }),
  editSubCategory: () => ({ id: 1, MainCatName: 'toys', SubCatName: 'dolls' }),
  archiveCategory: () => ({ mainCategory: 'Bakery', archiveStock: true }),
  getStockTakeList: () => undefined,
  getStockTakeItemsList: () => 1,
  getStockByDepartment: () => ({ main: '', sub: '', sub2: '' }),
  finalizeStockTake: () => undefined,
  startStockTakeChunked: () => ({ createdBy: 'Chanda', pc: 'Till' }),
  getIngredients: () => made().PLU,
  addInstructionToRecipe: () => ({
    main: item().PLU,
    payload: { linkedProduct: item(1).PLU, MainProductQty: 1, LinkedProductQty: 1 },
  }),
  getRecipesList: () => undefined,
  bulkReplaceIngredients: () => ({ recipes: [], mode: 'REPLACE' }),
  bulkRemoveIngredient: () => ({ links: [] }),
  bulkDeleteRecipes: () => ({ mainPlus: [made().PLU] }),
  getCaseLink: () => item().PLU,
  getCaseHeirachyByItem: () => item().PLU,
  // The refusal has to hit the link itself to reach the caller. Once the items are linked, a
  // failing recalculation only shows a warning.
  linkItemsByCase: () => ({ parent: item().PLU, payload: { child: item(1).PLU, quantity: 2 } }),
  // Adds a case of 6 to the demo store first, so that there is a link to delete. The payload is
  // built for both runs, so the link is put back before the second.
  deleteCaseLink: () => casesOf(demo.world.storeOf(undefined)).add({ parent: '1', child: '2', quantity: 6 }).parent,
  updateCodeApi: () => ({ oldPLU: item().PLU, newPLU: 'NEW' }),
  // Goes past `produceStockItemDialog`, so no question about the quantity comes up.
  produceStockItem: () => ({ PLU: made().PLU, ProducedQTy: 1 }),
  countItemsBelowMin: () => undefined,
  getStockValue: () => undefined,
  countItemsRecentlyReceived: () => undefined,
  getqty: () => item().PLU,
  getItemRateOfSale: () => item().PLU,
  getWeeksOfStock: () => item().PLU,
  getItemImage: () => item().PLU,
  exportStockItems: () => [item().PLU],
  recalculateItemCost: () => item().PLU,
  getCategories: () => undefined,
}

let present: MockInstance
beforeEach(() => {
  // Answers at once with a dismissal, so an action that did present its failure would reach the
  // assertion instead of waiting for a user.
  present = vi.spyOn(ErrorUxPresenter, 'present').mockResolvedValue({ action: 'dismiss' })
  vi.spyOn(window, 'open').mockReturnValue(null)
})

test.each(Object.entries(actions))(
  '%s fails in words, and leaves it to its caller to tell them',
  async (name, payload) => {
    // The first run shows that the payload is accepted; the error in the second can then be put
    // down to the refusal.
    await dispatch(name, payload())
    // The pattern matches any path that isn't empty, so it must be set after the successful run.
    demo.controls.behave({ path: /./, status: 400, reply: { message: 'Closed for the night' } })
    await expect(dispatch(name, payload())).rejects.toThrow('Closed for the night')
    expect(present).not.toHaveBeenCalled()
  },
)

test('the overview of expiring stock does without its figures', async () => {
  demo.controls.behave({ path: /./, status: 500 })
  await expect(dispatch('fetchExpiryOverview')).resolves.toBeNull()
})

/**
 * A name in the table below must also be a key of `actions`, or there is no payload function to
 * call.
 */
const run = (action: string) => dispatch(action, actions[action]!())

// Several expected fields aren't in the payloads: `createSpecial` is given only a name and a type,
// yet must send `User` and `PC` too, so the action adds them. The PLUs in this table are read
// while the file loads, not when a test runs, so they rely on the demo stock having the same codes
// by then.
itSends(demo, run, {
  addStockItem: { query: { user: employee } },
  processAdjustment: { body: { plu: item().PLU, qty: 1, adjustmentType: 0 } },
  massUpdatePrices: {
    query: { user: employee },
    body: { items: [{ PLU: item().PLU, cost: 5, price: 8 }], user: employee },
  },
  applyMassPriceChunked: { body: { chunkId: 'mp-1', createdBy: employee, changes: [] } },
  massArchiveStock: { body: [item().PLU] },
  createSpecial: { body: { Name: 'Easter', Type: 'Discount', User: employee, PC: 'Online' } },
  finalizeStockTake: { body: { items: [], user: employee, PC: workstation } },
  linkItemsByCase: { body: { child: item(1).PLU, quantity: 2 } },
  updateCodeApi: { body: { oldPLU: item().PLU, newPLU: 'NEW', username: employee, pc: workstation } },
  produceStockItem: { body: { PLU: made().PLU, ProducedQTy: 1 } },
})
