import type { CashupRecord, StoreCashupRecord } from '../../src/store/finance/cashups.ts'
import type { FloatAssignmentRecord } from '../../src/store/finance/floats.ts'
import type { StoreData } from '../world/world.ts'

/** `group` is the store cash-up that it was closed with; none while it waits for a manager. */
type Cashup = CashupRecord & { group: number | null }

const shifts = [
  { PC: 'TILL-1', User: 'Joseph', share: 0.45, float: 1000 },
  { PC: 'TILL-2', User: 'Mutinta', share: 0.35, float: 1000 },
  { PC: 'TILL-3', User: 'Kelvin', share: 0.2, float: 500 },
]
export const devices = [...shifts.map(({ PC }) => PC), 'OFFICE-1']

/** Managers close the evening's tills; the last three evenings still wait. */
const eveningsWaiting = 3

/** One for each till and day: together they come to the day's turnover, give or take what was miscounted. */
export const cashupsOf = (store: StoreData) =>
  store.table<Cashup>(
    'cashups',
    () => {
      const days = evenings(store)
      return days
        .flatMap(({ day, sales }, index) =>
          shifts.map(({ PC, User, share }, till) => {
            const CombinedDiff = miscounted[(index * 3 + till) % miscounted.length]!
            return {
              CashupNum: 4001 + index * shifts.length + till,
              Date: `${day} 19:${10 + till * 12}:00`,
              User,
              PC,
              CombinedDiff,
              CombinedDeclared: Number((sales * share + CombinedDiff).toFixed(2)),
              group: index < days.length - eveningsWaiting ? firstGroup + index : null,
            }
          }),
        )
        .reverse()
    },
    'CashupNum',
  )

export const storeCashupsOf = (store: StoreData) =>
  store.table<StoreCashupRecord>(
    'storeCashups',
    () =>
      evenings(store)
        .slice(0, -eveningsWaiting)
        .map(({ day }, index) => ({
          group_id: firstGroup + index,
          user: index % 7 < 5 ? 'Chanda' : 'Natasha',
          date: `${day} 20:05:00`,
          pc: 'OFFICE-1',
        }))
        .reverse(),
    'group_id',
  )

export const floatsOf = (store: StoreData) =>
  store.table<FloatAssignmentRecord>('floats', () =>
    store.sales
      .flatMap(({ day }, index) =>
        shifts.map(({ PC, User, float }, till) => ({
          id: 1 + index * shifts.length + till,
          user: User,
          PC,
          date: `${day} 07:${30 + till * 5}:00`,
          Authorisedby: 'Bwalya',
          float,
        })),
      )
      .reverse(),
  )

const firstGroup = 801
const miscounted = [0, 0, -12.5, 0, 5, 0, 0, -50, 0, 0, 0, 2.5, 0, -1, 0, 0, 20]

/** Today's tills are still open. */
const evenings = (store: StoreData) => store.sales.slice(0, -1)
