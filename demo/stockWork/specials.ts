/*
 * Keeps a store's specials and the item lines that belong to them, and answers which ones run
 * today. Specials and lines sit in separate tables, joined by the special's id on each line. Back
 * office requests read and change both tables, while the online ones combine them with today's
 * date. Whether a special runs is derived from its dates and its Archive flag at the time of
 * asking, so nothing has to switch it on or off.
 */
import { addDays } from 'date-fns'
import { toDateText } from '../../src/core/values/dates.ts'
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { now } from '../world/figures.ts'
import { specialLinesOf } from '../catalogue/stockRecords.data.ts'
import type { StoreData } from '../world/world.ts'

interface Special {
  id: string
  Name: string
  Type: string
  StartDate: string
  EndDate: string
  User: string
  PC: string
  Archive: boolean
  Date: string
}

/** Promotions; the till sells by them while they run. */
export function specialsServices({ franchise, onlineSales }: Demo): void {
  // Archived and current specials are never mixed in one answer; without a date the period plays
  // no part.
  franchise.get('specials/:db/search', ({ store, query }) =>
    specialsOf(store).rows.filter(
      (special) => special.Archive === (query.archived === 'true') && (!query.date || runsOn(special, query.date)),
    ),
  )
  franchise.get('specials/:db/getItemsBySpecial/:id', ({ store, params }) =>
    specialLinesOf(store).where({ specialID: params.id }),
  )
  franchise.post('specials/:db/addSpecialDetails/:id', ({ store, params, body }) => {
    // Called for its refusal alone: a line can't be added to a special that doesn't exist.
    specialOf(store, params.id)
    // The id from the path comes last, so it wins over a specialID in the body. A group that is
    // set is stored as text.
    return specialLinesOf(store).add({
      ...body,
      ...(body.group && { group: String(body.group) }),
      specialID: params.id,
    })
  })
  franchise.delete('specials/:db/removeItemsFromSpecial/:id', ({ store, params, query }) => {
    const lines = specialLinesOf(store)
    // An item can be on the special more than once; each of its lines is removed.
    const removed = lines.where({ specialID: params.id }).filter((line) => codeOf(line) === query.PLU)
    if (removed.length === 0) throw refuse(404, `${query.PLU} is not on this special`)
    for (const { id } of removed) lines.remove(id)
    return { success: true }
  })
  franchise.get('specials/:db/:id', ({ store, params }) => specialOf(store, params.id))
  franchise.put('specials/:db/:id', ({ store, params, body }) => Object.assign(specialOf(store, params.id), body))
  // Deleting archives the special and keeps its lines. The same request on an archived special
  // brings it back.
  franchise.delete('specials/:db/:id', ({ store, params }) => {
    const special = specialOf(store, params.id)
    special.Archive = !special.Archive
    return { success: true }
  })
  franchise.get('specials/', ({ store, query }) =>
    specialsOf(store).rows.filter(({ Archive }) => Archive === (query.archive === 'true')),
  )
  franchise.post('specials/:db', ({ store, body }) => {
    if (!body.Name?.trim()) throw refuse(400, 'A special needs a name')
    // The fields after the body win over it, so a copy of an old special gets its own id and date
    // and starts unarchived.
    return specialsOf(store).add({ ...body, id: String(specialsOf(store).nextId()), Archive: false, Date: now() })
  })

  onlineSales.get('specials/:db/getActiveSpecials', ({ store, query }) =>
    active(store).filter(({ Type }) => query.type === 'ALL' || Type === query.type),
  )
  onlineSales.get('specials/:db/itemOnSpecial', ({ store, query }) => {
    // The ids go into a set first, so that the search through the lines doesn't work out the
    // running specials again for each line.
    const running = new Set(active(store).map(({ id }) => id))
    // An item may also be on specials that are over or archived; the first line on a running one
    // decides.
    const line = specialLinesOf(store).rows.find((found) => codeOf(found) === query.plu && running.has(found.specialID))
    return { onSpecial: Boolean(line), specialId: line ? Number(line.specialID) : null }
  })
}

/**
 * Lines carry their code as Plu or as plu, so compare codes through this function.
 */
const codeOf = (line: { Plu?: string; plu?: string }) => line.Plu ?? line.plu
/**
 * The first ten characters are the date, and the year comes first, so text order is date order.
 * Both ends count and the hours don't: a special that ends today at 20:00 still runs at 21:00.
 */
const runsOn = ({ StartDate, EndDate }: Special, day: string) =>
  StartDate.slice(0, 10) <= day && day <= EndDate.slice(0, 10)
const active = (store: StoreData) =>
  specialsOf(store).rows.filter((special) => !special.Archive && runsOn(special, toDateText(new Date())))

/**
 * Callers can use the result unchecked, because an unknown id ends the request with a 404.
 */
function specialOf(store: StoreData, id: unknown): Special {
  const special = specialsOf(store).find(id)
  if (!special) throw refuse(404, `There is no special ${id}`)
  return special
}

/** One of each kind, and one that is over. */
const specialsOf = (store: StoreData) =>
  store.table<Special>('specials', () => {
    // The dates are offsets in days from today, so the examples don't age: -3 to 6 is running now,
    // 2 to 16 is still to come. The record itself is dated two days before its start.
    const special = (id: string, Name: string, Type: string, from: number, to: number, Archive = false): Special => ({
      id,
      Name,
      Type,
      StartDate: `${day(from)} 08:00`,
      EndDate: `${day(to)} 20:00`,
      User: 'Chanda',
      PC: 'Online',
      Archive,
      Date: `${day(from - 2)} 09:14:00`,
    })
    return [
      special('1', 'Month-End Savers', 'Discount', -3, 6),
      special('2', 'Three for Less', 'Multiple', -10, 20),
      special('3', 'Breakfast Pair', 'Combos', 2, 16),
      special('4', 'Independence Weekend', 'Discount', -70, -66, true),
    ]
  })

const day = (offset: number) => toDateText(addDays(new Date(), offset))
