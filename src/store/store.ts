/*
 * Joins the client's feature modules into one registry and hands out its `commit`, `dispatch` and
 * `getters`. Handlers in `shared` are called by their bare names, those in `namespaced` by a name
 * with the key in front. Both objects also feed the types: a module entered in either makes its
 * names, payloads and results known to callers and to `Context`, which modules use to type the
 * first argument of their actions. The module objects must be loaded before the registry is built,
 * so a module such as `stockTransferModule` takes only the type `Context` from here, an import
 * that is gone at run time. Loading this code also starts the effect that keeps the currency
 * symbol current.
 */
import { watchSyncEffect } from 'vue'
import { currencySymbol } from '@/core/values/format'
import {
  createRegistry,
  type AllActions,
  type AllGetters,
  type AllMutations,
  type Payload,
  type Result,
} from './registry'
import { activityModule } from './franchise/activity'
import { assetsModule } from './finance/assets'
import { attachmentsModule } from './purchasing/attachments'
import { bulkInvoicesModule } from './fiscal/bulkInvoices'
import { cashupsModule } from './finance/cashups'
import { coaModule } from './finance/chartOfAccounts'
import { cookingInstructionModule } from './catalogue/cookingInstructions'
import { currencyModule } from './finance/currencies'
import { debtorModule } from './sales/debtors'
import { deliveryNotesModule } from './sales/deliveryNotes'
import { emailModule } from './settings/emails'
import { expenseModule } from './finance/expenses'
import { expiringStockModule } from './stockWork/expiringStock'
import { fiscalPurchasesModule } from './purchasing/fiscalPurchases'
import { floatModule } from './finance/floats'
import { integrationModules } from './integrations/integrations'
import { invoicePostingModules } from './integrations/invoicePostings'
import { invoicesModule } from './sales/invoices'
import { linkSignInModule } from './session/linkSignIn'
import { loyaltyModule } from './sales/loyalty'
import { mainDebtorModule } from './sales/mainDebtors'
import { networkModule } from './session/network'
import { paymentMethodsModule } from './finance/paymentMethods'
import { platformsModule } from './session/platforms'
import { purchaseOrderModule } from './purchasing/purchaseOrders'
import { quotesModule } from './sales/quotes'
import { reportsModule } from './franchise/reports'
import { rootModule } from './session/root'
import { safeModule } from './finance/safes'
import { securitiesModule } from './session/securities'
import { sessionModule } from './session/session'
import { settingsModule } from './settings/settings'
import { smartInvoicingModule } from './fiscal/smartInvoicing'
import { specialsModule } from './stockWork/specials'
import { stockModule } from './catalogue/stock'
import { stockAdjustmentsModule } from './stockWork/stockAdjustments'
import { stockCategoryModule } from './catalogue/stockCategories'
import { stockCodesModule } from './catalogue/stockCodes'
import { stockLabelsModule } from './catalogue/stockLabels'
import { stockLinkingModule } from './catalogue/stockLinking'
import { stockMassUpdatesModule } from './stockWork/stockMassUpdates'
import { stockReceiveModule } from './purchasing/stockReceive'
import { stockTakeModule } from './stockWork/stockTake'
import { stockTransferModule } from './stockWork/stockTransfer'
import { storeGroupsModule } from './franchise/storeGroups'
import { supplierModule } from './purchasing/suppliers'
import { tallyReportsModule } from './integrations/tallyReports'
import { taxModule } from './fiscal/tax'
import { templatesModule } from './franchise/templates'
import { ticketNotesModule } from './settings/ticketNotes'
import { ticketModule } from './settings/tickets'
import { timeModule } from './session/time'
import { trellanModule } from './finance/trellan'
import { updatesModule } from './settings/updates'
import { userModule } from './session/users'
import { vatCalculator } from './fiscal/vatCalculator'

/** Modules that share one name space, in the order in which two handlers of one name run. */
const shared = {
  rootModule,
  sessionModule,
  linkSignInModule,
  platformsModule,
  stockModule,
  stockCodesModule,
  stockAdjustmentsModule,
  stockMassUpdatesModule,
  stockLabelsModule,
  loyaltyModule,
  supplierModule,
  debtorModule,
  attachmentsModule,
  invoicesModule,
  quotesModule,
  bulkInvoicesModule,
  userModule,
  stockCategoryModule,
  stockReceiveModule,
  fiscalPurchasesModule,
  purchaseOrderModule,
  activityModule,
  expiringStockModule,
  floatModule,
  paymentMethodsModule,
  trellanModule,
  assetsModule,
  taxModule,
  smartInvoicingModule,
  timeModule,
  reportsModule,
  stockTakeModule,
  stockLinkingModule,
  securitiesModule,
  stockTransferModule,
  storeGroupsModule,
  settingsModule,
  coaModule,
  safeModule,
  expenseModule,
  cookingInstructionModule,
  mainDebtorModule,
  specialsModule,
  currencyModule,
  deliveryNotesModule,
  emailModule,
  ticketModule,
  cashupsModule,
  ticketNotesModule,
  vatCalculator,
}

/** Modules whose names begin with their key: `dispatch('network/initNetworkMonitoring')`. */
const namespaced = {
  updates: updatesModule,
  network: networkModule,
  templatesModule,
  tallyReports: tallyReportsModule,
  ...invoicePostingModules,
  ...integrationModules,
}

/**
 * The client's data store: shared state and named actions, typed by name.
 *
 *     const supplier = await dispatch('getSupplierByCode', code)
 */
export const store = createRegistry(shared, namespaced)

/**
 * Taken off the registry so that callers can import them singly. They are then called without
 * `store` in front, so none of them may rely on `this`.
 */
export const { commit, dispatch, getters } = store

// Runs once at load and then synchronously on each change of what it reads, so code that formats
// an amount right after a commit already finds the new symbol. `getBaseCurrency` has to give an
// object even before a currency is known, since `Symbol` is read from it unguarded; a missing
// symbol becomes an empty string. It is started outside any component, so no unmounting ends it.
watchSyncEffect(() => (currencySymbol.value = getters.getBaseCurrency.Symbol || ''))

/** What an action receives: `async getAllStock({ commit }: Context<State>): Promise<void>`. */
export interface Context<State> {
  /**
   * Typed as the calling module's own state; what other modules hold is reached through `getters`.
   */
  state: State
  // Written as methods, whose types are looked up only where they are called: modules may dispatch to each other.
  commit<Name extends keyof AllMutations<typeof shared, typeof namespaced>>(
    name: Name,
    ...payload: Payload<AllMutations<typeof shared, typeof namespaced>[Name]>
  ): void
  /**
   * The literal name settles both the payload and the result:
   * `dispatch('getItemsByDocumentNumber', 12)` compiles, while an object in place of the number
   * doesn't. As the payload is a rest parameter, an action that takes none is called with its name
   * alone.
   */
  dispatch<Name extends keyof AllActions<typeof shared, typeof namespaced>>(
    name: Name,
    ...payload: Payload<AllActions<typeof shared, typeof namespaced>[Name]>
  ): Result<AllActions<typeof shared, typeof namespaced>[Name]>
  /**
   * Covers the getters of all registered modules, not just those of the module whose action runs.
   */
  getters: StoreGetters
  /** Another store becomes current: the previous store's state is reset and its pending replies are ignored. */
  forgetStore(): void
}

/**
 * A mapped type can't be written as the body of an interface, so it gets a name here for
 * `StoreGetters` to extend.
 */
type GetterValues = {
  /**
   * Each getter function becomes a property of its return type: `getItemsToSend`, declared as a
   * function of the state, is read as a plain `TransferLine[]` without a call. `readonly` makes an
   * assignment to it a compile error, so changes have to go through a mutation.
   */
  readonly [Name in keyof AllGetters<typeof shared, typeof namespaced>]: Result<
    AllGetters<typeof shared, typeof namespaced>[Name]
  >
}
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- an interface is looked up only where it is read; the bare type would make the modules' types depend on themselves
interface StoreGetters extends GetterValues {}
