/*
 * Reads and changes promotions and their item lines through the services, keeping nothing in the
 * store's state. Every request asks for the session's store database anew, so a call works on the
 * store that is current at that moment. Lists and single records go back to the caller, and
 * failures reach it too, since nothing here catches them. Two plain functions serve readers
 * without a dispatch, and a third picks the editor for a special.
 */
import type { Current } from '@/core/kit/record/record'
import type { Destination } from '@/core/navigation/destination'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { del, franchise, getList, getRecord, onlineSales, post, put } from '@/core/requests/http'
import { defineModule } from '@/store/registry'
import type { ItemCode } from '@/store/catalogue/stockItem'
import type { Context } from '@/store/store'

export type SpecialType = 'Discount' | 'Multiple' | 'Combos'

/** A promotion with its period. */
export interface SpecialRecord {
  id: number | string
  Name: string
  Type: SpecialType
  /** "2026-03-09 08:00" */
  StartDate: string
  EndDate: string
  User?: string
  PC?: string
  Archive?: boolean | number
  /** When it was created. */
  Date?: string
}

/**
 * What the three kinds of line share. The spelling of the item code differs between them, so it
 * isn't part of this.
 */
interface LineOfSpecial {
  id?: number | string
  specialID: number | string
  NormalPrice: number
}

/** An item at a lower price. */
export interface DiscountLine extends LineOfSpecial {
  Plu: ItemCode
  PluDescription: string
  SpePrice: number
  SpecialId: number | string
}

/** So many of an item for one price. */
export interface MultipleLine extends LineOfSpecial {
  Plu: ItemCode
  PluDescription: string
  HowMany: number
  Price: number
}

/** One of an item from each group, together for less. */
export interface ComboLine extends LineOfSpecial {
  plu: ItemCode
  description: string
  /** Sent as a number, answered as a text. */
  group: 1 | 2 | '1' | '2'
  Price: number
  special_ID?: number | string
}

/**
 * The lines carry no field that names their kind; they are told apart by the fields they have.
 */
export type SpecialLine = DiscountLine | MultipleLine | ComboLine

/**
 * Discount and multiple lines spell the code Plu, combo lines plu. The result is text, so 101 and
 * "101" compare as equal.
 */
export const codeOf = (line: SpecialLine) => String('Plu' in line ? line.Plu : line.plu)

/**
 * Further fields are allowed, and the search passes the whole filter on as its query.
 */
export interface SpecialsFilter {
  archived?: boolean
  date?: string
  [field: string]: unknown
}

/** The editor of a special's kind. */
export function specialRoute(id: number | string, type?: string): Destination {
  // Keys are in lower case because the type is lowered before the lookup: "Combos" finds
  // comboSpecial.
  const editors: Record<string, 'multiSpecials' | 'comboSpecial'> = {
    multiple: 'multiSpecials',
    combos: 'comboSpecial',
  }
  // A missing or unlisted type, "Discount" among them, opens the discount editor.
  return { name: editors[type?.toLowerCase() ?? ''] ?? 'discountSpecial', params: { id } }
}

/** The specials of every kind that are running now. */
export async function readActiveSpecials(): Promise<SpecialRecord[]> {
  // Goes to the online sales service, unlike the other calls here, which use the franchise
  // service.
  return getList(onlineSales`specials/${await storeDB()}/getActiveSpecials`, {
    query: { type: 'ALL' },
    headers: { Accept: 'application/json' },
    orEmpty: true,
  })
}

/** Every archived special, or every other one, whenever it runs. */
export async function readAllSpecials(archive: boolean): Promise<SpecialRecord[]> {
  // The database goes in the query here, not in the path, and the flag chooses one set or the
  // other, never both.
  return getList(franchise`specials/`, { query: { DB: await storeDB(), archive } })
}

/** Promotions and the items in them. */
export const specialsModule = defineModule({
  state: () => ({}),

  actions: {
    async searchSpecials(_: Context<object>, filter: SpecialsFilter): Promise<SpecialRecord[]> {
      return getList(franchise`specials/${await storeDB()}/search`, { query: filter })
    },
    async getSpecialByID(_: Context<object>, id: number | string): Promise<SpecialRecord> {
      return getRecord(franchise`specials/${await storeDB()}/${id}`, { having: 'id' })
    },
    async createSpecial(_: Context<object>, special: Omit<SpecialRecord, 'id'>): Promise<SpecialRecord> {
      // User and PC come after the spread, so they replace whatever the caller put there.
      const body = { ...special, User: await actingUser(), PC: 'Online' }
      return post(franchise`specials/${await storeDB()}`, body, { books: `Special ${special.Name}` })
    },
    async updateSpecial(_: Context<object>, special: Current<SpecialRecord>): Promise<void> {
      // The id in the path comes from the record itself, which is sent whole.
      await put(franchise`specials/${await storeDB()}/${special.id}`, special)
    },
    /** Archives a running special; an archived one runs again. */
    async deleteSpecial(_: Context<object>, id: number | string): Promise<void> {
      await del(franchise`specials/${await storeDB()}/${id}`)
    },
    async getItemsBySpecial(_: Context<object>, id: number | string): Promise<SpecialLine[]> {
      return getList(franchise`specials/${await storeDB()}/getItemsBySpecial/${id}`)
    },
    async addItemToSpecial(_: Context<object>, line: SpecialLine): Promise<void> {
      // The line's own specialID chooses the special, so it must be set before the line is sent.
      await post(franchise`specials/${await storeDB()}/addSpecialDetails/${line.specialID}`, line)
    },
    async removeItemsFromSpecial(
      _: Context<object>,
      { specialID, PLU }: { specialID: number | string; PLU: ItemCode },
    ): Promise<void> {
      // The special is named in the path and the item in the query, so one call removes one code.
      await del(franchise`specials/${await storeDB()}/removeItemsFromSpecial/${specialID}`, { query: { PLU } })
    },
  },
})
