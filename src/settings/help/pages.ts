import type { HelpPage } from './blocks'
import { advancedSettings, financeSettings, integrations } from './pages/administration'
import { customers, sales } from './pages/customers'
import { franchiseManagement, stockTemplates } from './pages/franchise'
import { dashboard, login } from './pages/gettingStarted'
import { loyalty, specials } from './pages/marketing'
import { reports } from './pages/reports'
import { advancedStock, stock } from './pages/stock'
import { documents, suppliersAndEmployees } from './pages/suppliers'
import { franchiseLogout, smartInvoicing } from './pages/troubleshooting'

/** The page of each topic. They quote the screens' own words: whoever renames a button looks for it here too. */
export const pages: Partial<Record<string, HelpPage>> = {
  login,
  dashboard,
  'stock-management': stock,
  'stock-advanced': advancedStock,
  'customer-management': customers,
  'supplier-employee': suppliersAndEmployees,
  'document-attachments': documents,
  'sales-management': sales,
  specials,
  loyalty,
  reports,
  'finance-settings': financeSettings,
  'settings-advanced': advancedSettings,
  integrations,
  'franchise-management': franchiseManagement,
  'franchise-stock-templates': stockTemplates,
  'smart-invoicing': smartInvoicing,
  'franchise-logout': franchiseLogout,
}
