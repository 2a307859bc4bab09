/*
 * Assembles the store modules of three ERP systems. `erpSystem` turns an adapter and the field
 * names of a system into state, getters, mutations and actions, which are registered here under
 * the names that screens use. The runs sit in modules of their own and read the key through a
 * getter of the matching list module, so that key has to be fetched before a run can reach its
 * adapter. SAP keeps progress, results and the last failure in its state, while the Sage runs hand
 * their outcome to the caller alone.
 */
import { sageAdapter, sapAdapter } from '@/core/requests/http'
import { defineModule } from '@/store/registry'
import {
  erpAdapter,
  erpSystem,
  firstFilled,
  type AdapterSyncResult,
  type ErpAdapter,
  type ErpRecord,
} from './erpAdapter'
import { sageSync, sapSync, type SageSystem, type SapSummary, type SapSyncState } from './erpSync'
import { sage300AdapterClient } from './sage300AdapterClient'

/** A Sage 300 customer, however the adapter named its fields. */
export interface Sage300CustomerRow extends ErpRecord {
  /**
   * Not empty in rows that came through `readCustomers`, which drops the others.
   */
  customerCode: string
  customerName: string
  contact: string
  phone: string
  /**
   * Passed on as the adapter sent it, without conversion, so it may be text; convert it before
   * calculating.
   */
  creditLimit: number | string
}

const sapAdapterClient = erpAdapter(sapAdapter)
const sageAdapterClient = erpAdapter(sageAdapter)
/**
 * Fits the Sage 300 client to the interface that `erpSystem` and `sageSync` work with. Any list
 * other than 'items' is answered with customers, and a resource such as 'stock-qty' becomes the
 * path '/sync/stock-qty'.
 */
const sage300Line: ErpAdapter = {
  list: (list, key, query) =>
    list === 'items'
      ? sage300AdapterClient.fetchSage300Items(key, query)
      : sage300AdapterClient.fetchSage300Customers(key, query),
  sync: (resource, key, request) => sage300AdapterClient.startSage300Sync(`/sync/${resource}`, key, request),
}

/**
 * SAP's customers are listed as 'debtors', the same word that its synchronisation uses as a
 * resource. Codes may come in either spelling.
 */
const sap = erpSystem({
  name: 'SAP',
  registration: 'checkSapRegistration',
  adapter: sapAdapterClient,
  customers: 'debtors',
  customerCode: ['cardCode', 'CardCode'],
  itemCode: ['itemCode', 'ItemCode'],
})

const sage = erpSystem({
  name: 'SAGE',
  registration: 'checkSageRegistration',
  adapter: sageAdapterClient,
  customers: 'customers',
  customerCode: ['customerCode', 'CustomerCode', 'cardCode', 'CardCode'],
  itemCode: ['itemCode', 'ItemCode'],
})

/** A store registered for Sage is registered for Sage 300 too, with the same key. */
const sage300 = erpSystem({
  name: 'Sage 300',
  registration: 'checkSageRegistration',
  adapter: sage300Line,
  customers: 'customers',
  customerCode: ['customerCode'],
  itemCode: ['itemNumber', 'ItemNumber', 'itemCode', 'ItemCode'],
  // The order matters: `customerCode` is sure to exist only after the rows have been converted,
  // which is also why a single field name is enough for it above. A row with just a name gets the
  // code '' and is dropped, since it could not be found by code.
  readCustomers: (records) => records.map(sage300Customer).filter(({ customerCode }) => customerCode),
})

/**
 * `key` names a getter and is not the key itself. It is read at each run, so a key fetched later
 * counts without building the actions again.
 */
const sageRuns: SageSystem = { name: 'SAGE', adapter: sageAdapterClient, key: 'integrations/sage/sageApiKey' }
/**
 * `ranAs` is put directly before the next word, as in 'Sage 300 items sync completed:', hence the
 * blank at its end.
 */
const sage300Runs: SageSystem = {
  name: 'Sage 300',
  adapter: sage300Line,
  key: 'integrations/sage300/sage300ApiKey',
  ranAs: 'Sage 300 ',
}

/** The ERP systems that a store may be linked to: for each its key and lists, and the runs that synchronise them. */
export const integrationModules = {
  'integrations/sap': defineModule({
    state: sap.state,
    getters: {
      isSapIntegrated: sap.isIntegrated,
      sapApiKey: sap.apiKey,
      sapDebtors: sap.customers,
      sapDebtorsMap: sap.customersByCode,
      sapItems: sap.items,
      sapItemsMap: sap.itemsByCode,
    },
    mutations: {
      SET_SAP_API_KEY: sap.setKey,
      SET_SAP_DEBTORS: sap.setCustomers,
      SET_SAP_ITEMS: sap.setItems,
      CLEAR_SAP_DEBTORS: sap.clearCustomers,
      CLEAR_SAP_ITEMS: sap.clearItems,
    },
    actions: {
      fetchSapApiKey: sap.fetchKey,
      fetchAdapterDebtors: sap.fetchCustomers,
      fetchAdapterDebtorsIfNeeded: sap.fetchCustomersIfNeeded,
      fetchAdapterItems: sap.fetchItems,
      fetchAdapterItemsIfNeeded: sap.fetchItemsIfNeeded,
      clearSapCache: sap.clearLists,
    },
  }),

  'integrations/sapSync': defineModule({
    // A function, so that each new state gets its own `lastSummaries`. `sapSync` writes into that
    // object, and a shared one would carry results over into a fresh state.
    state: (): SapSyncState => ({
      syncing: false,
      lastSummaries: { items: null, debtors: null, stockQty: null },
      error: null,
    }),
    getters: {
      syncing: (state: SapSyncState) => state.syncing,
      lastSummaries: (state: SapSyncState) => state.lastSummaries,
      error: (state: SapSyncState) => state.error,
    },
    mutations: {
      // `sapSync` sets the state directly, so this and the two mutations below serve other
      // callers. Any value is accepted and reduced to true or false.
      setSyncing: (state: SapSyncState, syncing: unknown) => {
        state.syncing = Boolean(syncing)
      },
      // A summary left out is stored as null, the same value as for a kind that has had no
      // successful run.
      setSummary: (
        state: SapSyncState,
        { resource, summary }: { resource: SapSummary; summary?: AdapterSyncResult | null },
      ) => {
        state.lastSummaries[resource] = summary ?? null
      },
      // Called without an error it resets the field to null. A successful run does not do that:
      // `sapSync` writes `error` only when it fails.
      setError: (state: SapSyncState, error: unknown) => {
        state.error = error ?? null
      },
    },
    actions: {
      syncItems: sapSync(sapAdapterClient, 'items', 'items', 'incremental'),
      syncDebtors: sapSync(sapAdapterClient, 'debtors', 'debtors', 'incremental'),
      syncStockQty: sapSync(sapAdapterClient, 'stock-qty', 'stockQty', 'full'),
    },
  }),

  'integrations/sage': defineModule({
    state: sage.state,
    getters: {
      isSageIntegrated: sage.isIntegrated,
      sageApiKey: sage.apiKey,
      sageCustomers: sage.customers,
      sageCustomersMap: sage.customersByCode,
      sageItems: sage.items,
      sageItemsMap: sage.itemsByCode,
    },
    mutations: {
      SET_SAGE_API_KEY: sage.setKey,
      SET_SAGE_CUSTOMERS: sage.setCustomers,
      SET_SAGE_ITEMS: sage.setItems,
      CLEAR_SAGE_CUSTOMERS: sage.clearCustomers,
      CLEAR_SAGE_ITEMS: sage.clearItems,
    },
    actions: {
      fetchSageApiKey: sage.fetchKey,
      fetchAdapterCustomers: sage.fetchCustomers,
      fetchAdapterCustomersIfNeeded: sage.fetchCustomersIfNeeded,
      fetchAdapterItems: sage.fetchItems,
      fetchAdapterItemsIfNeeded: sage.fetchItemsIfNeeded,
      clearSageCache: sage.clearLists,
    },
  }),

  'integrations/sageSync': defineModule({
    // Nothing to keep: the caller gets the result, or an answer with `success: false` where no key
    // is held.
    state: () => ({}),
    actions: {
      syncItems: sageSync(sageRuns, 'items'),
      syncStockQty: sageSync(sageRuns, 'stock-qty'),
    },
  }),

  'integrations/sage300': defineModule({
    state: sage300.state,
    getters: {
      isSage300Integrated: sage300.isIntegrated,
      sage300ApiKey: sage300.apiKey,
      sage300Customers: sage300.customers,
      sage300CustomersMap: sage300.customersByCode,
      sage300Items: sage300.items,
      sage300ItemsMap: sage300.itemsByCode,
    },
    mutations: {
      SET_SAGE300_API_KEY: sage300.setKey,
      SET_SAGE300_CUSTOMERS: sage300.setCustomers,
      SET_SAGE300_ITEMS: sage300.setItems,
      CLEAR_SAGE300_CUSTOMERS: sage300.clearCustomers,
      CLEAR_SAGE300_ITEMS: sage300.clearItems,
    },
    actions: {
      fetchSage300ApiKey: sage300.fetchKey,
      fetchAdapterCustomers: sage300.fetchCustomers,
      fetchAdapterCustomersIfNeeded: sage300.fetchCustomersIfNeeded,
      fetchAdapterItems: sage300.fetchItems,
      fetchAdapterItemsIfNeeded: sage300.fetchItemsIfNeeded,
      clearSage300Cache: sage300.clearLists,
    },
  }),

  'integrations/sage300Sync': defineModule({
    // Also without state. Besides items and stock these runs cover customers, which the Sage
    // module does not offer.
    state: () => ({}),
    actions: {
      syncItems: sageSync(sage300Runs, 'items'),
      syncStockQty: sageSync(sage300Runs, 'stock-qty'),
      syncCustomers: sageSync(sage300Runs, 'customers'),
    },
  }),
}

/**
 * Takes each field from the first name in its list that is filled, so the order of names decides.
 * The record's Id comes last for the code, as a real code has to win over it: `{ customerCode: '',
 * Id: 7 }` gives '7'.
 */
function sage300Customer(record: ErpRecord): Sage300CustomerRow {
  // Numbers become text, and a field found under none of its names becomes '' rather than
  // 'undefined'. For the code, that '' is what `readCustomers` filters on.
  const text = (...fields: string[]) => String(firstFilled(record, fields) ?? '')
  return {
    customerCode: text('customerCode', 'CustomerCode', 'cardCode', 'CardCode', 'Id', 'id'),
    customerName: text('customerName', 'CustomerName', 'name', 'cardName', 'CardName', 'Name'),
    contact: text('contact', 'ContactPerson', 'email', 'Email'),
    phone: text('phone', 'Phone', 'CellNumber', 'Cell'),
    // A credit limit of 0 is a real value and must not fall through to the next field.
    creditLimit: (record.creditLimit ?? record.CreditLimit ?? record.Balance ?? 0) as number,
  }
}
