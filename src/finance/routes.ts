/*
 * Lists the finance screens for the route table, each with a name, a path, a function that imports
 * its view and, for most of them, the rights it needs. The imports stand inside functions, so
 * loading this table loads none of the views. `financeMenu` is one constant that the menu shares
 * with the lists of expense categories, expense records and asset records and with the details of
 * a category: a change to it changes the access to all of these together.
 */
import { screen } from '@/core/navigation/routeTable'
import { needs } from '@/shared/access/rights'

/** The menu and what it leads to. A posted journal ends there as well. */
const financeMenu = needs('financePanel', 'manualEntry')

/**
 * Name and path are given separately and need not match: `expense-category-details` stands at
 * `/expense-category/details`, so renaming one leaves the other as it was. `createExpenseCategory`
 * and `CreateExpenseCategory` are two names with a component each, while `ResetAccount` and
 * `RestAccount` lead to the same view. What `needs` returns is the options object itself, which is
 * why `safe-search` can spread it and add its `viewKeys`.
 */
export const financeRoutes = {
  store: [
    screen('finance-select', '/finance-select', () => import('./menu/FinanceSelectView.vue'), financeMenu),

    // Safes and the ledger
    screen('safe-search', '/safe-search', () => import('./safes/SafeBalances.vue'), {
      ...needs('financePanel', 'ViewAllSafes'),
      viewKeys: ['kind'],
    }),
    // The payment methods lead here too. So does head office, whose way asks for no right.
    screen(
      'view-safe',
      '/view-safe',
      () => import('./safes/SafeView.vue'),
      needs('financePanel', 'ViewAllSafes', 'Payment'),
    ),
    screen('DebtorSafe', '/DebtorSafe', () => import('./safes/Debtorsafe.vue')),
    screen(
      'create-manual-ledger-entry',
      '/create-manual-ledger-entry',
      () => import('./ledger/ManualLedgerEntryView.vue'),
      needs('manualEntry'),
    ),

    // Expenses
    screen(
      'viewExpensecategories',
      '/viewExpensecategories',
      () => import('./expenseCategories/ExpenseCategoriesView.vue'),
      financeMenu,
    ),
    screen(
      'createExpenseCategory',
      '/createExpenseCategory',
      () => import('./expenseCategories/ExpenseCategory.vue'),
      needs('invoiceCapture'),
    ),
    screen(
      'CreateExpenseCategory',
      '/CreateExpenseCategory',
      () => import('./expenseCategories/CreateExpenseCategory.vue'),
    ),
    screen(
      'expense-category-details',
      '/expense-category/details',
      () => import('./expenseCategories/ExpenseCategoryDetails.vue'),
      financeMenu,
    ),
    screen('viewExpenseRecords', '/viewExpenseRecords', () => import('./expenses/ExpenseRecords.vue'), financeMenu),

    // Fixed assets
    screen(
      'AssetCategories',
      '/AssetCategories',
      () => import('./assetCategories/AssetCategories.vue'),
      needs('financePanel'),
    ),
    screen('AssetRecords', '/AssetRecords', () => import('./assets/AssetRecordsView.vue'), financeMenu),

    // Floats and cash-ups
    screen('Float-screen', '/Float-screen', () => import('./tills/FloatAssignmentsView.vue'), needs('floatSetup')),
    screen('storeCashups', '/storeCashups', () => import('./tills/StoreCashups.vue'), needs('bofficeCashup')),

    // Currencies and payment methods
    screen('currency', '/currency', () => import('./currencies/CurrencySetupView.vue'), needs('currency')),
    screen('PaymentMethods', '/PaymentMethods', () => import('./paymentMethods/PaymentMethods.vue'), needs('Payment')),

    // The payments partner
    screen('TrellanOptions', '/TrellanOptions', () => import('./partner/TrellanOptionsView.vue'), needs('Settings')),
    screen('TrellanSignup', '/TrellanSignup', () => import('./partner/TrellanSignupView.vue'), needs('Settings')),
    screen('TrellanRecords', '/TrellanRecords', () => import('./partner/TrellanRecords.vue')),
    screen(
      'UpdateTrellanDetails',
      '/UpdateTrellanDetails',
      () => import('./partner/TrellanAccountSettings.vue'),
      needs('Settings'),
    ),
    screen('ResetAccount', '/ResetAccount', () => import('./partner/PasswordResetView.vue')),
    screen('RestAccount', '/RestAccount', () => import('./partner/PasswordResetView.vue')),
  ],
}
