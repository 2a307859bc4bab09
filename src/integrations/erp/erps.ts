/*
 * Describes each ERP system in one table, so that screens can work with any of them through the
 * same shape. An entry holds its tabs, the look-up of its key and two caches, for items and
 * customers, whose functions lead to that system's own store module. Loading is an action, while
 * records and byCode only read getters, so they show what the store holds at that moment.
 */
import { mdiAccountMultipleOutline, mdiPackageVariantClosed, mdiSync } from '@mdi/js'
import type { PlainRouteName } from '@/core/navigation/destination'
import type { ErpRecord } from '@/store/integrations/erpAdapter'
import { dispatch, getters } from '@/store/store'
import { invoicesTab, type IntegrationTab } from '../adapters/tabs'

/**
 * Also the key of the comparison tables: a new system doesn't compile until it has an entry in
 * each Record over this type.
 */
export type ErpId = 'sap' | 'sage' | 'sage300'

/** Items or customers as an ERP system knows them, held by the data store for a few minutes. */
interface ErpCache {
  /**
   * Has to be awaited before the two readers below can be counted on to show what it fetched.
   */
  load: () => Promise<unknown>
  records: () => ErpRecord[]
  byCode: () => Record<string, ErpRecord>
}

export interface Erp {
  /** As the texts spell it. */
  name: string
  tabs: IntegrationTab[]
  lookUpKey: () => Promise<string | null>
  /**
   * A function and not a value: the getter is read at each call, where a plain boolean would stay
   * as it was when this module was loaded.
   */
  isIntegrated: () => boolean
  items: ErpCache
  customers: ErpCache
}

const stockTab = (name: PlainRouteName) => ({ label: 'Stock/Items', name, icon: mdiPackageVariantClosed })
/**
 * The label can be replaced, as SAP does with "Debtors", while the icon stays the same.
 */
const customersTab = (name: PlainRouteName, label = 'Customers') => ({ label, name, icon: mdiAccountMultipleOutline })
const syncTab = (name: PlainRouteName) => ({ label: 'Sync Jobs', name, icon: mdiSync })

/** Screens about the ERP system alone. The others also show what the store itself holds, so they open without a key. */
export const screensOfTheKey = ['SapInvoices', 'SageInvoices', 'Sage300Invoices', 'Sage300Logs']

/** The ERP systems that a store may keep its books in. Each tab adds what else sets them apart, in its own folder. */
export const erps: Record<ErpId, Erp> = {
  sap: {
    name: 'SAP',
    tabs: [invoicesTab('SapInvoices'), stockTab('SapStock'), customersTab('SapDebtors', 'Debtors'), syncTab('SapSync')],
    lookUpKey: () => dispatch('integrations/sap/fetchSapApiKey'),
    isIntegrated: () => getters['integrations/sap/isSapIntegrated'],
    items: {
      load: () => dispatch('integrations/sap/fetchAdapterItemsIfNeeded'),
      records: () => getters['integrations/sap/sapItems'],
      byCode: () => getters['integrations/sap/sapItemsMap'],
    },
    customers: {
      // The store module calls these debtors; here they stand under customers, so callers needn't
      // tell the systems apart.
      load: () => dispatch('integrations/sap/fetchAdapterDebtorsIfNeeded'),
      records: () => getters['integrations/sap/sapDebtors'],
      byCode: () => getters['integrations/sap/sapDebtorsMap'],
    },
  },
  sage: {
    name: 'SAGE',
    tabs: [invoicesTab('SageInvoices'), stockTab('SageStock'), customersTab('SageCustomers')],
    lookUpKey: () => dispatch('integrations/sage/fetchSageApiKey'),
    isIntegrated: () => getters['integrations/sage/isSageIntegrated'],
    items: {
      load: () => dispatch('integrations/sage/fetchAdapterItemsIfNeeded'),
      records: () => getters['integrations/sage/sageItems'],
      byCode: () => getters['integrations/sage/sageItemsMap'],
    },
    customers: {
      load: () => dispatch('integrations/sage/fetchAdapterCustomersIfNeeded'),
      records: () => getters['integrations/sage/sageCustomers'],
      byCode: () => getters['integrations/sage/sageCustomersMap'],
    },
  },
  sage300: {
    name: 'Sage 300',
    tabs: [
      invoicesTab('Sage300Invoices'),
      stockTab('Sage300Stock'),
      customersTab('Sage300Customers'),
      syncTab('Sage300Sync'),
    ],
    // The store's names repeat the system's, so an entry copied for another system needs both the
    // module path and the name after it changed.
    lookUpKey: () => dispatch('integrations/sage300/fetchSage300ApiKey'),
    isIntegrated: () => getters['integrations/sage300/isSage300Integrated'],
    items: {
      load: () => dispatch('integrations/sage300/fetchAdapterItemsIfNeeded'),
      records: () => getters['integrations/sage300/sage300Items'],
      byCode: () => getters['integrations/sage300/sage300ItemsMap'],
    },
    customers: {
      load: () => dispatch('integrations/sage300/fetchAdapterCustomersIfNeeded'),
      records: () => getters['integrations/sage300/sage300Customers'],
      // The getter itself returns the whole map, so a caller looks up its code in the result.
      byCode: () => getters['integrations/sage300/sage300CustomersMap'],
    },
  },
}
