/*
 * Checks the arithmetic of voucher and order lines: how typing one figure moves the others, and
 * what stands once a line is listed, kept on the device, joined or matched to another batch. Most
 * cases start from one sample line and send it through `withTyped`, which records the entry under
 * `typed` and lets `figured` work out the rest. That record makes the order of entries matter so
 * little, as a total or a markup is applied again whenever its quantity or cost changes.
 * `asListed` drops the record except for the count and a differing price, so several tests type
 * further after it to show what no longer moves.
 */
import { expect, test } from 'vitest'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { newStockItem } from '@/store/catalogue/stockItem'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import {
  asBatch,
  asKept,
  asListed,
  averageCost,
  averageSelling,
  change,
  joinedRows,
  lineOfItem,
  lineOfOrder,
  lineOfVoucher,
  lineProblem,
  moreOf,
  started,
  withTaxLabel,
  withTyped,
  type LineFigure,
  type LineRules,
} from './lines'
import { besideShelf } from './shelfPrices'

/**
 * Rates are fractions: label A multiplies an exclusive cost by 1.16, label D by 1. A label outside
 * this list has no factor at all.
 */
const taxLabels = [
  { TaxLabel: 'A', TaxName: 'Standard', TaxRate: 0.16 },
  { TaxLabel: 'D', TaxName: 'Exempt', TaxRate: 0 },
] as LineRules['taxLabels']
const rules = (decimals = 5) => ({ decimals, taxLabels })
/**
 * The lower-case label still finds "A", since labels are compared without regard to case.
 * Unchanged, the line has a total of 3 × 116 = 348 and a markup of 34 / 116 = 29.31 %. 116 and 150
 * also become its old cost and old price, against which later changes are measured.
 */
const line = (fields: Partial<GrvLine>) =>
  started({ PLU: '1', Description: 'Rice', receivedQty: 3, unitCost: 116, selling: 150, taxLabel: 'a', ...fields }, 2)

/** "unitCost none, markup 30" empties the cost, or has it refused, and types a markup. */
const type = (start: GrvLine, entries: string, decimals = 2) =>
  entries.split(', ').reduce((next, entry) => {
    const [figure, value] = entry.split(' ') as [LineFigure, string]
    // Each entry works on the result of the one before, so what `typed` remembers builds up as it
    // does in a form.
    return withTyped(next, figure, value === 'none' ? null : Number(value), rules(decimals))
  }, start)

// VAT comes first, then the currency: 100 × 1.16 = 116, and at a rate of 2 that is 58. A listed
// cost skips both steps, as 55 stays 55, and is found although its PLU is a text and the item's a
// number. The total is null rather than 0 because no quantity has been typed yet.
test.each([
  ['is converted', 'A', 2, [], { unitCost: 58, exclCost: 50, selling: 75, oldUnitCost: 58, lineCost: null }],
  ['gives way to the listed one', 'A', 2, [{ PLU: '7', InclCost: 55 }], { unitCost: 55, selling: 75 }],
  ['bears no VAT when exempt', 'D', 1, [], { unitCost: 100, markup: 50, GP: 33.33333 }],
  ['bears 16 % under an unknown label', 'X', 1, [], { unitCost: 116 }],
  ['takes a rate of 0 for 1', 'A', 0, [], { unitCost: 116, selling: 150 }],
])('the cost of a new line %s', (_, TaxLabels, currencyRate, items, expected) => {
  const item = { ...newStockItem(), PLU: 7, InclCost: 100, SellingIncl: 150, TaxLabels }
  expect(lineOfItem(item, { symbol: '$', currencyRate, items }, rules())).toMatchObject(expected)
})

// A gross profit of 25 % makes the price 116 / 0.75 = 154.67, which rounding turns into a markup
// of 33.34 %, while the typed 25 stays. One of 100 % would divide by zero, so `withTyped` returns
// the line untouched.
test.each<[LineFigure, number | null, Partial<GrvLine>]>([
  ['receivedQty', 2.5, { lineCost: 290, unitCost: 116 }],
  ['unitCost', 0, { lineCost: 0, markup: 100, GP: 100, exclCost: 0 }],
  ['unitCost', -10, { lineCost: -30, markup: 1600, GP: 106.67 }],
  ['unitCost', 58, { lineCost: 174, exclCost: expect.closeTo(50), selling: 150 }],
  ['unitCost', null, { lineCost: null, exclCost: null, markup: null, selling: 150 }],
  ['lineCost', 350, { unitCost: 116.66667, lineCost: 350, markup: 28.57, GP: 22.22 }],
  ['exclCost', 50, { unitCost: expect.closeTo(58), lineCost: 174, markup: 158.62 }],
  ['markup', 50, { selling: 174, GP: 33.33, markup: 50 }],
  ['markup', null, { selling: 150 }],
  ['GP', 25, { selling: 154.67, markup: 33.34, GP: 25 }],
  ['GP', 100, { selling: 150, markup: 29.31 }],
  ['selling', 0, { markup: 0, GP: 0 }],
])('typing %s as %s', (figure, value, expected) => {
  expect(withTyped(line({}), figure, value, rules(2))).toMatchObject(expected)
})

// The last cost entry is kept as it was typed and divided anew at each quantity. With 10 pieces
// 1200 makes 120 each; an emptied quantity leaves that cost and the total alone, and 12 pieces
// then make 100. A later cost entry of whatever kind replaces the earlier one.
test.each([
  ['in the order of the fields', 'receivedQty 12, lineCost 1200, markup 30'],
  ['the amounts first', 'markup 30, lineCost 1200, receivedQty 12'],
  ['with a mistyped quantity', 'receivedQty 10, lineCost 1200, markup 30, receivedQty none, receivedQty 12'],
  ['with a mistyped cost', 'receivedQty 12, lineCost 120, markup 30, unitCost 0, lineCost 1200'],
])("a line's total is shared by its quantity when they are typed %s", (_, entries) => {
  const typed = type(line({}), entries, 5)
  expect(typed).toMatchObject({ receivedQty: 12, unitCost: 100, lineCost: 1200 })
  // Once the line is listed, its cost stands.
  expect(type(asListed(typed), 'receivedQty 10')).toMatchObject({ unitCost: 100, lineCost: 1000 })
})

/**
 * An old price of 0 is what makes a markup wait for its cost instead of being turned into a fixed
 * price at once.
 */
const unpriced = { receivedQty: null, unitCost: 0, selling: 0 }

// With a stored price, a markup of 50 on 116 fixes 174 at once, so a cost of 100 changes the
// markup to 74 and not the price. Without one, or while the cost is null or 0, the percentage
// itself is remembered: 30 % gives 1.30 at a cost of 1 and 23.40 at 18.
test.each<[string, Partial<GrvLine>, string, Partial<GrvLine>]>([
  ['stays when only a cost is typed', {}, 'unitCost 100', { selling: 150, markup: 50 }],
  ['that was typed stays when the cost is corrected', {}, 'selling 160, unitCost 100', { selling: 160, markup: 60 }],
  ['that a markup has made stays, too', {}, 'markup 50, unitCost 100, receivedQty 2', { selling: 174, markup: 74 }],
  ['that a gross profit has made stays, too', {}, 'GP 20, unitCost 100', { selling: 145, markup: 45 }],
  ['is not 0 because the goods are free', {}, 'unitCost 0, markup 30', { selling: 150 }],
  ['that was typed is not 0 either', {}, 'selling 160, unitCost 0, GP 30', { selling: 160 }],
  ['waits for a cost that is refused', {}, 'unitCost 1, unitCost none, markup 30', { selling: 150, markup: 30 }],
  ['is made of that cost once it is mended', {}, 'exclCost none, markup 30, exclCost 18.35', { selling: 27.67 }],
  ['is made of all its digits', {}, 'unitCost none, markup 30, unitCost 1, unitCost 18', { selling: 23.4 }],
  ['that an item lacks follows its cost', { selling: 0 }, 'markup 30, lineCost 3750, unitCost 125', { selling: 162.5 }],
  [
    'that an item lacks follows a total that comes before its quantity',
    unpriced,
    'markup 30, lineCost 1200, receivedQty 1, receivedQty 12',
    { selling: 130, markup: 30, unitCost: 100 },
  ],
])('a selling price %s', (_, stored, entries, expected) => {
  const typed = type(line(stored), entries)
  expect(typed).toMatchObject(expected)
  // Once the line is listed, it stands whatever the goods cost.
  expect(type(asListed(typed), 'unitCost 80').selling).toBe(expected.selling)
})

test('a refused price or percentage moves no other price, and is none until another one is typed', () => {
  const priced = type(line({}), 'markup 50')
  // Only the markup was emptied, so the gross profit still follows the cost: 74 / 174 = 42.53 %.
  expect(type(priced, 'markup none, unitCost 100')).toMatchObject({ selling: 174, markup: null, GP: 42.53 })
  expect(type(priced, 'GP none, markup none, lineCost 300')).toMatchObject({ selling: 174, markup: null, GP: null })
  expect(type(priced, 'markup none, selling 174')).toMatchObject({ selling: 174, markup: 50, GP: 33.33 })
  expect(type(priced, 'selling none, unitCost 100')).toMatchObject({ selling: null, markup: null, GP: null })
  // An item without a price has one for as long as it is typed.
  expect(type(line({ selling: 0 }), 'markup 30, GP none, unitCost 100')).toMatchObject({ selling: 130, GP: null })
  // One that was only emptied is that of the price again.
  expect(asListed(type(priced, 'markup none'))).toMatchObject({ selling: 174, markup: 50, GP: expect.closeTo(33.33) })
})

test('lines that a device has kept since an earlier release tell by their figures what was typed', () => {
  const begun = [line({}), line({ PLU: '2' })]
  const kept = [
    { ...begun[0]!, selling: 160 },
    { ...begun[1]!, receivedQty: 5 },
  ]
  // The first line differs in price only, so 160 counts as typed and its quantity as uncounted.
  // The second has 5 pieces where its batch began with 3, which counts as a correction.
  expect(asKept(kept, begun).map(({ typed }) => typed)).toEqual([{ isCounted: false, price: 160 }, { isCounted: true }])
})

test.each<[string, Partial<GrvLine>, string, string, Partial<GrvLine>]>([
  ['the total stands', {}, 'receivedQty 10, lineCost 1200', 'receivedQty 12', { unitCost: 100, lineCost: 1200 }],
  ['a markup waits for its cost', unpriced, 'markup 30', 'unitCost 100', { selling: 130 }],
  ['the price follows its cost', { selling: 0 }, 'unitCost 1250, markup 30', 'unitCost 125', { selling: 162.5 }],
  ['a price that a markup has made stands', {}, 'markup 50', 'unitCost 100', { selling: 174 }],
])('of a line that the device has kept %s', (_, stored, entries, further, expected) => {
  const begun = line(stored)
  // The round trip through JSON loses the keys that are undefined, so the record of typed entries
  // has to mean the same without them. As it is there, `asKept` leaves the line unlisted, and a
  // total can still be shared anew.
  const [kept] = asKept(JSON.parse(JSON.stringify([type(begun, entries)])) as GrvLine[], [begun])
  const atTodaysPrices = besideShelf(kept!, begun, rules(2))
  expect(atTodaysPrices.selling).toBe(type(begun, entries).selling)
  expect(type(atTodaysPrices, further)).toMatchObject(expected)
})

test('only a price that differs from the stored one has been typed', () => {
  expect(asListed(type(line({}), 'selling 160')).typed?.price).toBe(160)
  // 15 is passed on the way to 150. Listing compares the final price with the old one, so coming
  // back to it leaves nothing typed.
  expect(asListed(type(line({}), 'selling 15, selling 150')).typed?.price).toBeUndefined()
  // A line that was only looked at leaves its document unchanged.
  expect(JSON.stringify(asListed(line({})))).toBe(JSON.stringify(line({})))
})

// Five decimals are too few for large quantities: 1234.56 / 7000 would be 0.17637, and 7000 of
// those come to 1234.59. The shared cost must carry enough digits for the product to round back to
// the total.
test.each([
  [7000, 1234.56],
  [12_000, 1000],
  [0.001, 0.05],
  [3, 250],
])('%d pieces cost together what was typed or loaded for them, %d', (receivedQty, lineCost) => {
  const bookedFor = (one: GrvLine) => roundAmount(toNumber(one.unitCost) * toNumber(one.receivedQty))
  const typed = withTyped(line({ receivedQty }), 'lineCost', lineCost, rules())
  expect(bookedFor(typed)).toBe(lineCost)
  // The free piece belongs to the same batch, so the same total is now spread over one piece more
  // and must still round back.
  const [joint] = joinedRows([typed, line({ receivedQty: 1, unitCost: 0 })])
  expect(bookedFor(joint!)).toBe(lineCost)
})

test('nothing is converted under an unknown label, or shared by no quantity', () => {
  // Without a factor the typed 50 can't become a cost, so the one on the line stands. `lineOfItem`
  // differs here: it takes the usual rate for an unknown label.
  expect(withTyped(line({ taxLabel: 'X' }), 'exclCost', 50, rules())).toMatchObject({ unitCost: 116 })
  expect(withTyped(line({ taxLabel: 'X', exclCost: 9 }), 'unitCost', 50, rules())).toMatchObject({ exclCost: 9 })
  // The typed total is kept for when a quantity comes, and the cost stays at 116 until then.
  expect(withTyped(line({ receivedQty: 0 }), 'lineCost', 50, rules())).toMatchObject({ unitCost: 116, lineCost: 50 })
})

test('what was typed for one batch goes to another one, whose own cost stands unless it was typed', () => {
  const [january, february] = [line({ receivedQty: 30, unitCost: 58 }), line({ receivedQty: 22 })]
  const counted = withTyped(february, 'receivedQty', 4, rules(2))
  const costed = withTyped(counted, 'unitCost', 100, rules(2))
  // A count alone leaves January's cost in place, 4 × 58 = 232. A typed cost goes along with the
  // count, 4 × 100 = 400.
  expect(asBatch(january, counted, rules(2))).toMatchObject({ receivedQty: 4, unitCost: 58, lineCost: 232 })
  expect(asBatch(january, costed, rules(2))).toMatchObject({ receivedQty: 4, unitCost: 100, lineCost: 400 })
})

test('more of an item comes at its listed prices, but is not free because the first pieces were', () => {
  const found = { ...line({ unitCost: 58, selling: 150 }), receivedQty: null, lineCost: null }
  const untyped = { receivedQty: null, lineCost: null, selling: 170 }
  expect(moreOf(line({ unitCost: 70, selling: 170 }), found, rules())).toMatchObject({ ...untyped, unitCost: 70 })
  const free = line({ unitCost: 0, selling: 170 })
  // The cost of 0 is replaced by the found one, and the exclusive cost follows from it, 58 / 1.16
  // = 50. The price of 170 stays, as a corrected cost moves no stored price.
  expect(moreOf(free, found, rules())).toMatchObject({ ...untyped, unitCost: 58, exclCost: expect.closeTo(50) })
})

test('a stored line gets its exclusive cost with its label', () => {
  const stored = line({ taxLabel: undefined })
  // Without a label to add, the very same object comes back, not a copy.
  expect(withTaxLabel(stored, undefined, rules())).toBe(stored)
  const taxed = withTaxLabel(stored, 'A', rules())
  expect(taxed).toEqual({ ...stored, taxLabel: 'A', exclCost: expect.closeTo(100) })
  expect(withTyped(taxed, 'exclCost', 50, rules())).toMatchObject({ unitCost: expect.closeTo(58) })
})

test('a stored line is read under either set of names, also from texts', () => {
  const expected = { receivedQty: 4, unitCost: 25, selling: 40, lineCost: 100, markup: 60, GP: 37.5, expire: null }
  const stored = (fields: object) => lineOfVoucher({ PLU: '1', Description: 'Rice', ...fields }, 2)
  expect(stored({ qty: '4.00', InclCost: '25.00', SellingIncl: 40, expire: '' })).toMatchObject(expected)
  // The newer names win when both are there. A `unitCost` of 0 would still give way to `InclCost`,
  // whereas a `selling` of 0 counts as a price.
  expect(stored({ qty: 4, unitCost: 25, InclCost: 99, selling: 40, SellingIncl: 99 })).toMatchObject(expected)
  // The item's price is in the store's currency, and so never stands in for a price of 0 in the supplier's.
  expect(stored({ qty: 4, selling: 0, SellingIncl: 40 })).toMatchObject({ selling: 0 })
  // A date field shows no date that comes with a time.
  expect(stored({ expire: '2040-03-01 00:00:00' })).toMatchObject({ expire: '2040-03-01' })
})

test('loaded rows of one batch become one line of the same worth', () => {
  const bought = line({ receivedQty: 10, unitCost: 50, selling: 80 })
  const free = line({ receivedQty: 2, unitCost: 0, selling: 0 })
  const dated = line({ expire: '2026-01-31', unitCost: 1 })
  // 10 × 50 and 2 × 0 make 500 for 12 pieces, or 41.66667 each. The free row's price of 0 doesn't
  // displace 80, whichever row comes first. The dated row has a batch key of its own and stays
  // apart.
  const expected = {
    receivedQty: 12,
    unitCost: 41.66667,
    oldUnitCost: 41.66667,
    lineCost: 500,
    selling: 80,
    markup: expect.closeTo(92),
  }
  expect(joinedRows([bought, dated, free])).toMatchObject([expected, dated])
  expect(joinedRows([free, bought])).toMatchObject([expected])
  const ordered = lineOfOrder({ plu: '1', qty: 5, cost: 50 }, 2)
  expect(joinedRows([ordered, ordered])).toMatchObject([{ receivedQty: 10, orderedQty: 10 }])
})

test('the average cost weighs the stock on hand against the delivery', () => {
  // 10 in stock at the old cost of 5 and a delivery worth 80 make 130 for 20 pieces. The line's
  // total counts here, not its unit cost.
  expect(averageCost({ ...line({ QTY: 10, receivedQty: 10, unitCost: 5 }), lineCost: 80 })).toBe(6.5)
  // 20 were sold before the delivery was entered. It costs K 22.05 a piece, and nothing that is left costs K 21.
  const sold = { QTY: -20, receivedQty: 24, unitCost: 22.05 }
  expect(averageCost({ ...line(sold), oldUnitCost: 21 })).toBeCloseTo(22.05)
  expect(averageCost(line({ QTY: -4, receivedQty: null }))).toBeNull()
  // A markup of 0 is treated like none, so the 20 % applies: 10 × 1.2 = 12.
  expect(averageSelling(10, line({ unitCost: 8, selling: 8 }))).toBe(12)
})

// The new value is looked at first: a fall to 0 gives 0, not -100. A rise from 0 has no base to
// divide by and gives 100.
test.each([
  [80, 100, 25],
  [0, 5, 100],
  [5, 0, 0],
])('from %s to %s is a change of %s percent', (before, now, percent) => {
  expect(change(before, now)).toBe(percent)
})

// The first problem found is the one reported: quantity, then price, then cost. A cost or price of
// 0 passes, while null doesn't.
test.each<[Partial<GrvLine>, LineFigure | undefined]>([
  [{ receivedQty: 0.001, unitCost: 0, selling: 0 }, undefined],
  [{ receivedQty: -1 }, 'receivedQty'],
  [{ receivedQty: null, selling: null }, 'receivedQty'],
  [{ selling: null, unitCost: null }, 'selling'],
  [{ unitCost: null }, 'unitCost'],
])('%o is refused for %s', (fields, figure) => {
  expect(lineProblem(line(fields))?.figure).toBe(figure)
})
