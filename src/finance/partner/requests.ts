import type { Current } from '@/core/kit/record/record'
import { backOffice, franchise, subscription, get, postForList, post } from '@/core/requests/http'
import { isNothing } from '@/core/requests/replies'
import { storeDB } from '@/core/storage/currentSession'
import type { InvoiceSearchRow } from '@/store/sales/invoices'

/** The store's account with the payments partner, without its password. */
export interface PartnerAccount {
  id?: number | string
  username?: string
  channel?: string
  request_reference?: string
}

/** Null where the store has none. The password that the service sends along goes no further than this. */
export async function readPartnerAccount(): Promise<PartnerAccount | null> {
  const address = subscription`customerUpdate/getTrellanDetails/${await storeDB()}`
  const account = await get<PartnerAccount | null>(address, { expect: 'record', orEmpty: true })
  if (!account) throw new Error('No account details received')
  if (isNothing(account)) return null
  const { id, username, channel, request_reference } = account
  return { id, username, channel, request_reference }
}

export async function updatePartnerAccount(account: Current<PartnerAccount>, password: string): Promise<void> {
  const database = await storeDB()
  await post(franchise`SetTrellanUser/${database}`, { ...account, password, storeDB: database })
}

/** Unlike a period's, this `to` is the last day itself. */
export async function readPartnerSales(firstDay: string, lastDay: string, limit: number): Promise<InvoiceSearchRow[]> {
  const filter = {
    from: firstDay,
    to: lastDay,
    InvNum: '',
    SaleTotal: null,
    PaymentType: 'Trellan',
    limit,
    isSmartInvoice: true,
  }
  return postForList(backOffice`other/${await storeDB()}/searchSales`, filter, { orEmpty: true })
}
