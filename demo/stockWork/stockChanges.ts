/*
 * Applies changes to stock on hand, costs and prices, for a single item, for goods turned into
 * other goods, and for long lists. Quantities go through one shared function that takes a
 * difference, not a new level, while prices are assigned directly. The two price lists treat a bad
 * line differently: one refuses the whole request before writing, the other skips the line and
 * reports it.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { changeQuantity } from '../catalogue/catalogue.data.ts'
import { cents } from '../world/figures.ts'
import { recipesOf } from '../catalogue/stockRecords.data.ts'
import { isBelow, itemOf, withWords } from '../catalogue/stock.ts'

/** What changes quantities, prices and many items at once. */
export function stockChangeServices({ backOffice, franchise, onlineSales }: Demo): void {
  onlineSales.post('stock/:db/adjustment', ({ store, body: { plu, qty, adjustmentType } }) => {
    const item = itemOf(store, plu)
    // The type is a position in this list: 0 adds, 1 takes away, 2 sets. With 10 on hand and a
    // quantity of 3 the levels are 13, 7 and 3. Any other type finds undefined and is refused.
    const level = [item.QTY + qty, item.QTY - qty, qty][adjustmentType]
    if (level === undefined) throw refuse(400, 'Unknown kind of adjustment')
    // The new level is turned back into a difference: setting 3 where there are 10 passes -7.
    changeQuantity(item, level - item.QTY)
    return { success: true, qty: item.QTY }
  })

  backOffice.post(
    'stockUtils/:db/newConvertion',
    ({ store, body: { fromPlu, fromQty, updateReceiverCost, receivers } }) => {
      const from = itemOf(store, fromPlu)
      // The receivers are looked up before the first quantity changes, so a code that can't be
      // found stops the conversion early.
      const produced = receivers.map(({ PLU, toQty }: { PLU: string; toQty: number }) => ({
        item: itemOf(store, PLU),
        toQty,
      }))
      const total = produced.reduce((sum: number, { toQty }: { toQty: number }) => sum + toQty, 0)
      if (total <= 0) throw refuse(400, 'Nothing is produced')
      changeQuantity(from, -fromQty)
      for (const { item, toQty } of produced) {
        changeQuantity(item, toQty)
        // The cost of the goods used is shared equally between the receivers, then spread over the
        // units of each. Two units at 100 into two products make 100 for each product; one that
        // yields 4 units costs 25 a unit.
        if (updateReceiverCost) item.InclCost = cents((from.InclCost * fromQty) / produced.length / toQty)
      }
      return { success: true }
    },
  )

  backOffice.post('stockUtils/:db/Manufacture', ({ store, body: { PLU, ProducedQTy } }) => {
    const item = itemOf(store, PLU)
    const recipe = recipesOf(store).find(item.PLU)
    if (!recipe) throw refuse(400, `${item.Description} has no recipe`)
    // The recipe's quantities make mainQty units, so they are scaled. With a linkQty of 2 for a
    // mainQty of 10, producing 30 takes 6 from the ingredient.
    for (const { linkTo, linkQty } of recipe.links)
      changeQuantity(itemOf(store, linkTo), (-linkQty * ProducedQTy) / recipe.mainQty)
    changeQuantity(item, ProducedQTy)
    return { success: true }
  })

  backOffice.put('stockUtils/:db/massArchive', ({ store, body }) => {
    for (const plu of body) itemOf(store, plu).archived = true
    return { success: true, archived: body.length }
  })

  franchise.put('createItem/:db/massUpdate', ({ store, body }) => {
    // The codes are checked in a loop of their own, so one unknown code refuses the list before
    // any price is written.
    for (const { PLU } of body.items) if (!store.stock.find(PLU)) throw refuse(400, `No item has the code ${PLU}`)
    for (const { PLU, cost, price } of body.items)
      Object.assign(itemOf(store, PLU), { InclCost: Number(cost), SellingIncl: Number(price) })
    return { success: true }
  })
  franchise.post('mass-price/:db/estimate', ({ store, body: { scope, search, sampleLimit } }) => {
    const { department, subDep, subDep2 } = scope
    const found = withWords(store, search).filter((item) =>
      isBelow(item, { Department: department, SubDep: subDep, Subdep2: subDep2 }),
    )
    // The total counts the full match, while the sample is cut to the limit.
    return {
      totalItems: found.length,
      sample: found.slice(0, sampleLimit).map(({ PLU, Description }) => ({ plu: PLU, description: Description })),
    }
  })
  franchise.put('mass-price/:db/apply-chunk', ({ store, body }) => {
    const failed: { plu: string; reason: string }[] = []
    // Lines stand alone here: a bad one is noted with its reason and the rest are still applied. A
    // price of 0 is allowed.
    for (const { plu, newCost, newPrice } of body.changes) {
      const item = store.stock.find(plu)
      if (!item) failed.push({ plu, reason: 'Item not found' })
      else if (newPrice < 0 || newCost < 0) failed.push({ plu, reason: 'Prices can not be below 0' })
      else Object.assign(item, { InclCost: newCost, SellingIncl: newPrice })
    }
    return { applied: body.changes.length - failed.length, failed }
  })
}
