/*
 * Maps each call to the accounting adapter onto one address, with `send` for what is posted and
 * `read` for what is fetched. Both take their key header from `apiKeyHeaders`, which reads the
 * stored key anew with each request. What a call holds besides payload and key travels in the
 * query, so a new field in a call's type goes out without further code.
 */
import { accounting, get, post, type Address } from '@/core/requests/http'
import { stored } from '@/core/storage/stored'
import type { AdapterInvoiceRequest, AdapterInvoiceUpdate, AdapterPaymentRequest } from './bodies/documents'
import type {
  AdapterCashierLedgerRequest,
  AdapterDebtorLedgerRequest,
  AdapterLedgerRequest,
  AdapterSupplierLedgerRequest,
} from './bodies/ledgers'
import type { AdapterCustomerRequest, AdapterItemRequest, AdapterTaxCategory } from './bodies/masters'

/** A key given with a request goes before the device's own. */
type Keyed<Fields = unknown> = Fields & { apiKey?: string }
type Sent<Body> = Keyed<{ payload: Body }>
type SentForStore<Body> = Sent<Body> & { storeDB: string }

/** The adapter to the accounting package. Ledgers and tax categories belong to no single store. */
export const accountingAdapterApi = {
  // The last argument reaches `post` as `books` and names the posting by its invoice number. The
  // other creates do the same with their own customer or item, while updates, ledgers and tax
  // categories pass none.
  createInvoice: (call: SentForStore<AdapterInvoiceRequest>) =>
    send(accounting`invoices/create`, call, `Invoice ${call.payload.invoiceNumber} for accounting`),
  // Both `storeDB` and `invoiceId` end up in the query, and the payload alone forms the body.
  updateInvoice: (call: SentForStore<AdapterInvoiceUpdate> & { invoiceId: string }) =>
    send(accounting`invoices/update`, call),
  // The customer reference may be absent, hence the `?.`, and the text would then read "Payment of
  // undefined for accounting".
  createPayment: (call: SentForStore<AdapterPaymentRequest>) =>
    send(accounting`payments/create`, call, `Payment of ${call.payload.CustomerRef?.value} for accounting`),
  createCustomer: (call: SentForStore<AdapterCustomerRequest>) =>
    send(accounting`customers/create`, call, `Customer ${call.payload.DisplayName} for accounting`),
  createItem: (call: SentForStore<AdapterItemRequest>) =>
    send(accounting`items/create`, call, `Item ${call.payload.Name} for accounting`),

  syncCashLedger: (call: Sent<AdapterLedgerRequest>) => send(accounting`api/v1/ledgers/cash`, call),
  syncBankLedger: (call: Sent<AdapterLedgerRequest>) => send(accounting`api/v1/ledgers/bank`, call),
  syncExpensesLedger: (call: Sent<AdapterLedgerRequest>) => send(accounting`api/v1/ledgers/expenses`, call),
  syncDebtorsLedger: (call: Sent<AdapterDebtorLedgerRequest>) => send(accounting`api/v1/ledgers/debtors`, call),
  syncSuppliersLedger: (call: Sent<AdapterSupplierLedgerRequest>) => send(accounting`api/v1/ledgers/suppliers`, call),
  syncCashiersLedger: (call: Sent<AdapterCashierLedgerRequest>) => send(accounting`api/v1/ledgers/cashiers`, call),
  getLedgerStatus: ({ ledgerId, apiKey }: Keyed<{ ledgerId: string }>) =>
    read(accounting`api/v1/ledgers/${ledgerId}/status`, apiKey),

  saveTaxCategory: (call: Sent<AdapterTaxCategory>) => send(accounting`api/v1/tax/categories`, call),
  // The default lets it be called with no argument at all, as there is nothing to give but a key.
  listTaxCategories: ({ apiKey }: Keyed = {}) => read(accounting`api/v1/tax/categories`, apiKey),
  // The label is handed to the `accounting` tag as a value of its own, not joined into the text
  // beforehand, so that "A/B" can stay one segment of the path.
  getTaxCategoryStatus: ({ taxLabel, apiKey }: Keyed<{ taxLabel: string }>) =>
    read(accounting`api/v1/tax/categories/${taxLabel}/status`, apiKey),
}

/**
 * The declared type names just payload and key, but the rest pattern gathers whatever else the
 * object holds when it runs. A ledger call leaves an empty query, an invoice update one with two
 * fields.
 */
function send(address: Address, { payload, apiKey, ...query }: Sent<object>, books?: string): Promise<unknown> {
  return post(address, payload, { query, headers: apiKeyHeaders(apiKey), books })
}

/** The reply is shown as it came, also that of a posting which the accounting package refused. */
function read(address: Address, apiKey?: string): Promise<unknown> {
  return get(address, { headers: apiKeyHeaders(apiKey), ownSuccess: true })
}

function apiKeyHeaders(apiKey?: string): Record<string, string> {
  // With `||` an empty key counts as none and gives way to the device's, which `??` would not do.
  const key = apiKey || stored.accountingKey.get()
  // Without a key the header is left out altogether, not sent empty.
  return key ? { 'X-API-Key': key } : {}
}
