import { sendTicket, type NewTicket } from '@/core/failures/support/supportTicket'
import { getList, tickets } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { Storage } from '@/core/storage/storage'
import { databaseHeader } from '@/core/values/base64'
import { period } from '@/core/values/period'
import type { TicketRecord } from '@/store/settings/tickets'
import { getters } from '@/store/store'

export interface TicketFilter {
  /** Looked for in the title and the description. */
  title?: string
  limit: number | string
  type?: string | null
  allStores: boolean
}

export type TicketEntry = Omit<NewTicket, 'id' | 'ticketID' | 'contactName' | 'contactPosition'>

export async function searchTickets(closed: boolean, filter: TicketFilter): Promise<TicketRecord[]> {
  const { title, limit, type, allStores } = filter
  const query = { ...period.range, closed, title, limit, type, allStores }
  const headers = databaseHeader(await storeDB())
  const found = await getList<TicketRecord>(tickets`ticket/searchByStore`, { query, headers })
  // People name a ticket by its number, which stands in neither text, but perhaps in that of another ticket.
  const number = /^\s*#?(\d+)\s*$/.exec(title ?? '')?.[1]
  if (!number) return found
  const all = await searchTickets(closed, { ...filter, title: undefined, limit: 500 })
  const isNamed = ({ id }: TicketRecord) => String(id) === number
  return [...all.filter(isNamed), ...found.filter((ticket) => !isNamed(ticket))]
}

/** Raises a ticket, or with an id changes that one. Answers its number, where the service gave one. */
export async function saveTicket(entry: TicketEntry, id: string): Promise<number | string | undefined> {
  const employee = getters.getCurrentUser
  const ticket: NewTicket = {
    ...entry,
    ...(id && { id, ticketID: Number(id) }),
    contactName: employee.Username || '',
    contactPosition: employee.type || employee.Type || '',
  }
  const saved = await sendTicket(ticket, databaseHeader(await storeDB()))
  return ticket.ticketID ?? saved.id
}

/** The store of the account that a ticket belongs to. */
export async function findStoreOf({ storeDB }: TicketRecord) {
  const stores = await Storage.getAllStores()
  return stores?.find(({ StoreDB }) => StoreDB === storeDB)
}
