/*
 * Holds the transfers between stores in one table for the whole group, with the sums and stock
 * movements that belong to them. The table is filled with examples when it is made, so each pair
 * of shops has something to show in each state. Amounts are computed from the lines and not
 * stored, so a changed line needs no other update.
 */
import { addDays, set } from 'date-fns'
import { toDateTimeText } from '../../src/core/values/dates.ts'
import { changeQuantity } from '../catalogue/catalogue.data.ts'
import { cents } from '../world/figures.ts'
import { Random } from '../world/random.ts'
import { Table } from '../world/table.ts'
import type { StoreData, World } from '../world/world.ts'

export interface TransferLine {
  index: number
  Plu: string
  Description: string
  Description2: string
  cost: number
  sendPrice: number
  sendQty: number
  /**
   * Options chosen with the item, each with its own count and price.
   */
  instructions: { count: number; Price: number }[]
}

export interface Transfer {
  /** The document's number. */
  id: number
  /** `CustomerID` of the sending and of the receiving store. */
  from: number
  to: number
  /**
   * Saved is a draft. Sent waits for the receiver, who turns it into accepted or rejected; a
   * rejected one can be saved or sent again.
   */
  state: 'saved' | 'sent' | 'accepted' | 'rejected'
  items: TransferLine[]
  description: string
  /** Why the receiver refused it. */
  reason: string
  user: string
  pc: string
  date: string
  /** The sender changes it at this moment. */
  isLocked: boolean
}

/** Every transfer of the group: what one store sends, another one sees arrive. */
export function transfersOf(world: World): Table<Transfer> {
  // The table hangs on one fixed store, whoever asks. With a table per store the receiver wouldn't
  // see what the sender recorded.
  return world.storeOf(undefined).table<Transfer>('transfers', () => makeTransfers(world))
}

/**
 * Options are charged once per line, not per unit: 3 at 20 with options worth 10 comes to 70.
 */
export const totalOf = (items: TransferLine[]) =>
  cents(items.reduce((sum, line) => sum + line.sendPrice * line.sendQty + chargedForOptions(line), 0))

/**
 * Lines can come straight from a request body, so the instructions may be missing and then cost
 * nothing.
 */
export const chargedForOptions = ({ instructions }: TransferLine) =>
  (instructions ?? []).reduce((sum, { count, Price }) => sum + count * Price, 0)

/** Stock leaves the sender when a transfer goes and comes back when it is refused. */
export function moveStock(store: StoreData, items: TransferLine[], direction: 1 | -1): void {
  // A direction of -1 takes the goods out and 1 puts them in. A code that the store doesn't have
  // is passed over without an error.
  for (const { Plu, sendQty } of items) {
    const item = store.stock.find(Plu)
    if (item) changeQuantity(item, direction * sendQty)
  }
}

const reasons = ['Two boxes arrived open', 'We have enough of these', 'Short date']
const descriptions = ['Weekend top-up', 'Cold room is full', 'Slow movers']

/** Between each two shops, one transfer in every state. */
function makeTransfers(world: World): Transfer[] {
  const random = new Random(77)
  // The main branch takes no part in the examples.
  const shops = [...world.stores.values()].filter(({ info }) => !info.mainBranch)
  // Each direction is a pair of its own: three shops give 6 pairs and so 24 transfers.
  const pairs = shops.flatMap((from) => shops.filter((to) => to !== from).map((to) => [from, to] as const))
  // Each pair takes a block of four ids, one per state: pair 2 has 708 to 711. Another state would
  // need a larger factor, or the blocks would overlap.
  return pairs.flatMap(([from, to], pair) =>
    (['saved', 'sent', 'accepted', 'rejected'] as const).map((state, index): Transfer => ({
      id: 700 + pair * 4 + index,
      from: from.info.CustomerID,
      to: to.info.CustomerID,
      state,
      items: Array.from({ length: random.whole(2, 6) }, (_, line) => {
        // The quantity is capped by the stock, with 2 as the least cap: a draw of 20 gives 5 where
        // there are 5, and 2 where there are none.
        const item = random.pick(from.stock.rows)
        return {
          index: line,
          Plu: item.PLU,
          Description: item.Description,
          Description2: item.Description2,
          cost: item.InclCost,
          sendPrice: item.SellingIncl,
          sendQty: Math.min(random.whole(2, 24), Math.max(item.QTY, 2)),
          instructions: [],
        }
      }),
      description: state === 'saved' ? random.pick(descriptions) : '',
      reason: state === 'rejected' ? random.pick(reasons) : '',
      user: random.pick(['Mutinta', 'Chanda']),
      pc: 'OFFICE-1',
      date: toDateTimeText(
        set(addDays(new Date(), -random.whole(1, state === 'accepted' ? 40 : 6)), {
          hours: random.whole(8, 16),
          minutes: random.whole(0, 59),
          seconds: 0,
        }),
      ),
      isLocked: false,
    })),
  )
}
