import { screen } from '@/core/navigation/routeTable'

export const financeRoutes = {
  store: [
    screen('finance-select', '/finance-select', () => import('./menu/FinanceSelectView.vue')),

    // Safes and the ledger
    screen('safe-search', '/safe-search', () => import('./safes/SafeBalances.vue')),
    screen('view-safe', '/view-safe', () => import('./safes/SafeView.vue')),
    screen('DebtorSafe', '/DebtorSafe', () => import('./safes/Debtorsafe.vue')),
    screen(
      'create-manual-ledger-entry',
      '/create-manual-ledger-entry',
      () => import('./ledger/ManualLedgerEntryView.vue'),
    ),

    // Expenses
    screen(
      'viewExpensecategories',
      '/viewExpensecategories',
      () => import('./expenseCategories/ExpenseCategoriesView.vue'),
    ),
    screen('createExpenseCategory', '/createExpenseCategory', () => import('./expenseCategories/ExpenseCategory.vue')),
    screen(
      'CreateExpenseCategory',
      '/CreateExpenseCategory',
      () => import('./expenseCategories/CreateExpenseCategory.vue'),
    ),
    screen(
      'expense-category-details',
      '/expense-category/details',
      () => import('./expenseCategories/ExpenseCategoryDetails.vue'),
    ),
    screen('viewExpenseRecords', '/viewExpenseRecords', () => import('./expenses/ExpenseRecords.vue')),

    // Fixed assets
    screen('AssetCategories', '/AssetCategories', () => import('./assetCategories/AssetCategories.vue')),
    screen('AssetRecords', '/AssetRecords', () => import('./assets/AssetRecordsView.vue')),

    // Floats and cash-ups
    screen('Float-screen', '/Float-screen', () => import('./tills/FloatAssignmentsView.vue')),
    screen('storeCashups', '/storeCashups', () => import('./tills/StoreCashups.vue')),

    // Currencies and payment methods
    screen('currency', '/currency', () => import('./currencies/CurrencySetupView.vue')),
    screen('PaymentMethods', '/PaymentMethods', () => import('./paymentMethods/PaymentMethods.vue')),

    // The payments partner
    screen('TrellanOptions', '/TrellanOptions', () => import('./partner/TrellanOptionsView.vue')),
    screen('TrellanSignup', '/TrellanSignup', () => import('./partner/TrellanSignupView.vue')),
    screen('TrellanRecords', '/TrellanRecords', () => import('./partner/TrellanRecords.vue')),
    screen('UpdateTrellanDetails', '/UpdateTrellanDetails', () => import('./partner/TrellanAccountSettings.vue')),
    screen('ResetAccount', '/ResetAccount', () => import('./partner/PasswordResetView.vue')),
    screen('RestAccount', '/RestAccount', () => import('./partner/PasswordResetView.vue')),
  ],
}
