/*
 * Records stock takes and sets the quantity on hand to what was counted. A count arrives complete,
 * as a list or a workbook, or in chunks between a start and a finalize request. A complete count
 * is checked first and booked as a closed stock take, while a chunked one stays open until it is
 * finalized. Each counted line notes the quantity expected just before the change, which the
 * printed report uses for its differences. Count sheets for print and for Excel share the same
 * rows.
 */
import type { Demo } from '../demo.ts'
import { printout } from '../printout.ts'
import { refuse } from '../serviceRoutes.ts'
import { readWorkbook, workbook } from '../workbook.ts'
import { now } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'
import { isBelow, itemOf, withWords } from '../catalogue/stock.ts'

interface StockTake {
  id: number
  user: string
  date: string
  isOpen: boolean
  /**
   * Expected is the quantity on hand at the moment of counting. It is kept here because the item
   * itself is overwritten.
   */
  counts: { plu: string; expected: number; counted: number }[]
}

const stockTakesOf = (store: StoreData) => store.table<StockTake>('stockTakes')

/** Lists to count by, and the counts themselves. */
export function stockTakeServices({ franchise, franchiseLegacy, franchiseSpring, onlineSales }: Demo): void {
  franchise.get('savedstocktakes/:db/getAll', () => savedLists.map(({ id, Name }) => ({ id, Name })))
  franchise.get('stocktakesavedlist/:db/getPluByID/:id', ({ store, params }) =>
    withWords(store, '').filter((item) =>
      isBelow(item, { Department: savedLists.find(({ id }) => String(id) === params.id)?.department }),
    ),
  )

  // This service is older than JSON libraries that it could have used.
  onlineSales.post('stocktake/:db', ({ store, body }) => {
    const id = book(store, body.user, body.items)
    return new Response(`{'id':${id},'user':'${body.user}'}`, { headers: { 'content-type': 'text/plain' } })
  })

  franchiseSpring.post('stockImport/:db/stockTake', async ({ store, body }) => {
    // A blank cell means not counted, so its row is left out. A counted 0 stays, as its text "0"
    // isn't empty.
    const counted = (await readWorkbook(body.file)).filter(({ Counted }) => String(Counted ?? '').trim())
    if (!counted.length) throw refuse(400, 'The workbook has no figures under "Counted"')
    // The rows are all read before anything is booked, so one bad row refuses the workbook and
    // leaves the stock as it was.
    const items = counted.map(({ Code, Counted }) => {
      // Spreadsheets keep "1 250" as text.
      const figure = Number(String(Counted).replace(/\s/g, ''))
      // With its spaces gone "1 250" becomes 1250, while "a dozen" gives NaN and is refused in its
      // original wording.
      if (Number.isNaN(figure)) throw refuse(400, `"${Counted}" is not a figure`)
      if (!Code) throw refuse(400, `The count of ${Counted} has no code`)
      return { plu: String(Code), counted: figure }
    })
    return { success: true, id: book(store, body.user, items) }
  })

  franchise.post('stocktake/:db/chunked/start', ({ store, body: { scope, createdBy } }) => {
    const { department, subDep, subDep2 } = scope
    const found = withWords(store, '').filter((item) =>
      isBelow(item, { Department: department, SubDep: subDep, Subdep2: subDep2 }),
    )
    // Opening stores an empty stock take; the total tells the caller how many items are in scope.
    return { stockTakeNumber: open(store, createdBy, true).id, totalItems: found.length, status: 'OPEN' }
  })
  franchise.put('stocktake/:db/chunked/apply-chunk', ({ store, body: { stockTakeNumber, lines } }) => {
    // An unknown number is refused in the same way as a closed one, since neither has a true
    // isOpen.
    if (!stockTakesOf(store).find(stockTakeNumber)?.isOpen) throw refuse(409, `Stock take ${stockTakeNumber} is closed`)
    // These lines are set aside so that the others can go through; a counted 0 is valid.
    const refused = lines.filter(
      ({ plu, countedQty }: { plu: string; countedQty: number }) => !store.stock.find(plu) || countedQty < 0,
    )
    // Lines are compared as objects, not by code, so a refused line doesn't hold back another one
    // with the same code.
    for (const line of lines) if (!refused.includes(line)) count(store, stockTakeNumber, line.plu, line.countedQty)
    return {
      applied: lines.length - refused.length,
      failed: refused.map(({ plu }: { plu: string }) => ({
        plu,
        reason: store.stock.find(plu) ? 'Counts can not be below 0' : 'Item not found',
      })),
    }
  })
  franchise.post('stocktake/:db/chunked/finalize', ({ store, body }) => {
    // The quantities were set as the chunks came in; closing just stops further ones.
    stockTakesOf(store).change(body.stockTakeNumber, { isOpen: false })
    return { success: true, stockTakeNumber: body.stockTakeNumber }
  })

  franchiseLegacy.get('PDFReport/StockTake/:id/:db', ({ store, params }) => {
    const stockTake = stockTakesOf(store).find(params.id)
    if (!stockTake) throw refuse(404, `There is no stock take ${params.id}`)
    // A shortage shows as a negative difference: 12 expected and 9 counted gives -3.
    const rows = stockTake.counts.map(({ plu, expected, counted }) => [
      plu,
      itemOf(store, plu).Description,
      expected,
      counted,
      counted - expected,
    ])
    return printout(
      store.info,
      `Stock Take ${stockTake.id}`,
      [
        ['Counted by', stockTake.user],
        ['On', stockTake.date],
      ],
      ['Code', 'Description', 'Expected', 'Counted', 'Difference'],
      rows,
    )
  })
  franchiseLegacy.get('PDFReport/printStockTakeTemplate/:db', ({ store, query }) =>
    printout(store.info, 'Count Sheet', [], ['Code', 'Description', 'Counted'], sheet(store, query)),
  )
  franchiseLegacy.get('excel/exportStockTakeTemplate/:db', ({ store, query }) =>
    workbook('count_sheet', ['Code', 'Description', 'Counted'], sheet(store, query)),
  )
}

/**
 * The caller decides whether further chunks may follow: a stock take opened with false is closed
 * from its start.
 */
function open(store: StoreData, user: string, isOpen: boolean): StockTake {
  return stockTakesOf(store).add({ user, date: now(), isOpen, counts: [] })
}

/** All counts or, where a code is unknown, none. */
function book(store: StoreData, user: string, counts: { plu: string; counted: number }[]): number {
  // Runs ahead of the booking, and with status 400, because an unknown code is here a mistake in
  // the list sent.
  for (const { plu } of counts) itemOf(store, plu, 400)
  // Booked as closed, since the list is complete; a chunk sent for this id is refused.
  const { id } = open(store, user, false)
  for (const { plu, counted } of counts) count(store, id, plu, counted)
  return id
}

/** The counted quantity is what is there now, however often it is sent. */
function count(store: StoreData, id: unknown, plu: string, counted: number): void {
  const item = itemOf(store, plu)
  // The line must be added before the quantity is overwritten, or expected would equal counted and
  // each difference would be 0. A code counted twice gets two lines, the second one expecting the
  // first count.
  stockTakesOf(store).find(id)!.counts.push({ plu: item.PLU, expected: item.QTY, counted })
  item.QTY = counted
}

/**
 * Gives rows for counting by hand, so the last column is left empty to be filled in.
 */
function sheet(store: StoreData, query: Record<string, string>): string[][] {
  // The query names its levels with brackets, as in departmentStockTake[main].
  const [Department, SubDep, Subdep2] = ['main', 'sub', 'sub2'].map((level) => query[`departmentStockTake[${level}]`])
  // A saved list replaces the main department of the query; the two lower levels still apply.
  const list = savedLists.find(({ id }) => String(id) === query.selectedList)
  // The type narrows the sheet just for the two names tested below. An item without a minimum
  // level is measured against 0, so it is below minimum when its quantity is negative.
  return withWords(store, query.input ?? '')
    .filter((item) => isBelow(item, { Department: list?.department ?? Department, SubDep, Subdep2 }))
    .filter(({ QTY }) => query.type !== 'Negative stock' || QTY < 0)
    .filter(({ QTY, StockSetting }) => query.type !== 'Below minimum' || QTY < (StockSetting.minLevel ?? 0))
    .map((item) => [item.PLU, item.Description, ''])
}

const savedLists = [
  { id: 1, Name: 'Fridges', department: 'Dairy & Eggs' },
  { id: 2, Name: 'Butchery counter', department: 'Butchery' },
  { id: 3, Name: 'Bakery shelves', department: 'Bakery' },
]
