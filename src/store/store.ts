import { watchSyncEffect } from 'vue'
import { currencySymbol } from '@/core/format'
import { createRegistry, type AllActions, type AllGetters, type AllMutations, type Payload, type Result } from '@/core/registry'
import { activityModule } from './activity'
import { assetsModule } from './assets'
import { attachmentsModule } from './attachments'
import { bulkInvoicesModule } from './bulkInvoices'
import { cashupsModule } from './cashups'
import { coaModule } from './chartOfAccounts'
import { cookingInstructionModule } from './cookingInstructions'
import { currencyModule } from './currencies'
import { debtorModule } from './debtors'
import { deliveryNotesModule } from './deliveryNotes'
import { emailModule } from './emails'
import { expenseModule } from './expenses'
import { expiringStockModule } from './expiringStock'
import { fiscalPurchasesModule } from './fiscalPurchases'
import { floatModule } from './floats'
import { integrationModules } from './integrations'
import { invoicePostingModules } from './invoicePostings'
import { invoicesModule } from './invoices'
import { linkSignInModule } from './linkSignIn'
import { loyaltyModule } from './loyalty'
import { mainDebtorModule } from './mainDebtors'
import { networkModule } from './network'
import { paymentMethodsModule } from './paymentMethods'
import { platformsModule } from './platforms'
import { purchaseOrderModule } from './purchaseOrders'
import { quotesModule } from './quotes'
import { reportsModule } from './reports'
import { rootModule } from './root'
import { safeModule } from './safes'
import { securitiesModule } from './securities'
import { sessionModule } from './session'
import { settingsModule } from './settings'
import { smartInvoicingModule } from './smartInvoicing'
import { specialsModule } from './specials'
import { stockModule } from './stock'
import { stockAdjustmentsModule } from './stockAdjustments'
import { stockCategoryModule } from './stockCategories'
import { stockCodesModule } from './stockCodes'
import { stockLabelsModule } from './stockLabels'
import { stockLinkingModule } from './stockLinking'
import { stockMassUpdatesModule } from './stockMassUpdates'
import { stockReceiveModule } from './stockReceive'
import { stockTakeModule } from './stockTake'
import { stockTransferModule } from './stockTransfer'
import { storeGroupsModule } from './storeGroups'
import { supplierModule } from './suppliers'
import { tallyReportsModule } from './tallyReports'
import { taxModule } from './tax'
import { templatesModule } from './templates'
import { ticketNotesModule } from './ticketNotes'
import { ticketModule } from './tickets'
import { timeModule } from './time'
import { trellanModule } from './trellan'
import { updatesModule } from './updates'
import { userModule } from './users'
import { vatCalculator } from './vatCalculator'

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
const own = {
  updates: updatesModule,
  network: networkModule,
  templatesModule,
  tallyReports: tallyReportsModule,
  ...invoicePostingModules,
  ...integrationModules,
}

/**
 * The client's data store: every request to a service is one of its actions, typed by name.
 *
 *     const supplier = await dispatch('getSupplier', code)
 */
export const store = createRegistry(shared, own)

export const { commit, dispatch, getters } = store

watchSyncEffect(() => (currencySymbol.value = getters.getBaseCurrency.Symbol))

/** What an action receives: `async getAllStock({ commit }: Context<State>): Promise<void>`. */
export interface Context<State> {
  state: State
  // Written as methods, whose types are looked up only where they are called: modules may dispatch to each other.
  commit<Name extends keyof AllMutations<typeof shared, typeof own>>(name: Name, ...payload: Payload<AllMutations<typeof shared, typeof own>[Name]>): void
  dispatch<Name extends keyof AllActions<typeof shared, typeof own>>(name: Name, ...payload: Payload<AllActions<typeof shared, typeof own>[Name]>): Result<AllActions<typeof shared, typeof own>[Name]>
  getters: { readonly [Name in keyof AllGetters<typeof shared, typeof own>]: Result<AllGetters<typeof shared, typeof own>[Name]> }
  /** Another store becomes current: what belongs to the last one is dropped, also what is still on its way. */
  forgetStore(): void
}
