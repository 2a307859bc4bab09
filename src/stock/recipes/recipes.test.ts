/*
 * Checks the recipe helpers on plain values: what linkOf sends, what costOf adds up, which recipes
 * the modifiedRecently filter keeps and how outcomeOf reads each kind of reply. The expected
 * figures are written out, so a change in rounding or in the order of steps shows up here.
 */
import { subDays } from 'date-fns'
import { expect, test } from 'vitest'
import { recipeFilters } from './bulkRecipes'
import { outcomeOf } from './bulkResults'
import { costOf, linkOf } from './ingredients'

const flour = { PLU: 12, Description: 'Flour', InclCost: 18 }

// The quantity is divided by the unit, so 250 of unit 1000 become 0.25. An empty quantity is sent
// as 0, and the numeric PLU as text.
test.each([
  [250, 1000, 0.25],
  [500, 1_000_000, 0.0005],
  [4.1, 1000, 0.0041],
  [null, 1, 0],
])('%s of unit %d is sent as %d', (quantity, unit, LinkedProductQty) => {
  expect(linkOf({ item: flour, quantity, unit }, 4)).toEqual({
    linkedProduct: '12',
    MainProductQty: 4,
    LinkedProductQty,
  })
})

test('ingredients cost their quantity in base units times the cost', () => {
  const ofNewerService = { PLU: 13, Description: 'Salt', inclCost: 2 }
  const ingredients = [250, 2000].map((quantity) => ({ item: flour, quantity, unit: 1000 }))
  // 0.25 × 18 is 4.50 and 2 × 18 is 36, together 40.50. The salt below adds 3 × 2 and has its cost
  // under inclCost, the other spelling that costOf reads.
  expect(costOf(ingredients)).toBe(40.5)
  expect(costOf([...ingredients, { item: ofNewerService, quantity: 3, unit: 1 }])).toBe(46.5)
  const toTheCent = [
    [180.69, 750],
    [135.18, 250],
  ].map(([inclCost, quantity]) => ({
    item: { PLU: inclCost!, Description: 'Flour', inclCost: inclCost! },
    quantity: quantity!,
    unit: 1000,
  }))
  // Each line is rounded first: 135.5175 becomes 135.52 and 33.795 becomes 33.80, which make
  // 169.32. Rounding only the sum, 169.3125, would give 169.31.
  expect(costOf(toTheCent)).toBe(169.32)
})

// The limit is seven days back from now. The toDateString row covers a date that isn't in ISO
// form, and an unreadable or missing date counts as long ago.
test.each([
  [subDays(new Date(), 6).toISOString(), true],
  [subDays(new Date(), 2).toDateString(), true],
  [subDays(new Date(), 8).toISOString(), false],
  ['never', false],
  [null, false],
])('a recipe of %s was modified recently: %s', (lastModified, isRecent) => {
  const recipe = { PLU: '1', Description: '', ingredientCount: 0, totalCost: 0, lastModified }
  expect(recipeFilters.modifiedRecently.keeps(recipe)).toBe(isRecent)
})

test.each<[reply: unknown, counts: [number, number, string], details: string[]]>([
  [
    {
      totalProcessed: 4,
      totalSucceeded: 3,
      totalFailed: 1,
      failed: [{ mainPlu: 'd' }],
      succeeded: [{ ingredientCount: 2, totalCost: 1234.5 }, { ingredientCount: 1 }, {}],
    },
    [3, 1, '4 processed'],
    ['2 ingredients, total cost K 1,234.50', '1 ingredient', 'Updated', 'Unknown failure'],
  ],
  [
    { deleted: 2, notFound: [{ linkedProduct: '12' }], failed: [{ reason: 'Locked' }] },
    [2, 2, '1 not found'],
    ['Ingredient 12 was not linked', 'Locked'],
  ],
  [{ deletedRecipes: 3, linesRemoved: 12 }, [3, 0, '12 ingredient lines removed'], []],
  ['', [0, 0, ''], []],
])('the outcome of %j', (reply, counts, details) => {
  const { succeeded, failed, information, rows } = outcomeOf(reply)
  expect([succeeded, failed, information]).toEqual(counts)
  expect(rows.map((row) => row.details)).toEqual(details)
})
