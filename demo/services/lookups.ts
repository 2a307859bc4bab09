import type { Demo } from '../demo.ts'
import type { StoreData } from '../shop/world.ts'

/** The lists that every session loads: tax labels, currencies, payment methods, and the store's standing. */
export function lookupServices({ backOffice, franchise, loyalty, subscription, tickets }: Demo): void {
  backOffice.get('zra_category/:db/getAll', () => taxLabels)
  backOffice.get('currency/maindb/getZraSupportedCountries', () => countries)
  backOffice.get('currency/:db/getAll', ({ store }) => currenciesOf(store).rows)
  franchise.get('currency/:db/getBaseCurrency', ({ store }) => currenciesOf(store).rows.find(({ Base }) => Base))
  franchise.get('payment_options/:db/getAll', ({ store }) => paymentMethodsOf(store).rows)
  loyalty.get(':db/registered', () => ({ success: true }))
  subscription.get('customerUpdate/getTrellanDetails/:db', ({ store }) => ({ storeDB: store.info.StoreDB, linked: true, email: 'accounts@mulonga.example' }))
  franchise.get('GRV/:db/checkSmartInvoicing', ({ store }) => store.info.isSmartInvoicing)
  tickets.get('smartInvoiceOnboard/checkDocumentSubmissionStatus', () => true)
}

export const taxLabels = [
  { id: 1, TaxLabel: 'A', TaxName: 'Standard Rated 16%', TaxRate: 0.16 },
  { id: 2, TaxLabel: 'B', TaxName: 'Minimum Taxable Value 16%', TaxRate: 0.16 },
  { id: 3, TaxLabel: 'C1', TaxName: 'Exports 0%', TaxRate: 0 },
  { id: 4, TaxLabel: 'C2', TaxName: 'Zero-rating Local Purchase Order 0%', TaxRate: 0 },
  { id: 5, TaxLabel: 'C3', TaxName: 'Zero-rated by nature 0%', TaxRate: 0 },
  { id: 6, TaxLabel: 'D', TaxName: 'Exempt', TaxRate: 0 },
  { id: 7, TaxLabel: 'TOT', TaxName: 'Turnover Tax', TaxRate: 0 },
]

const countries = [
  { code: 'ZM', name: 'ZAMBIA' }, { code: 'ZA', name: 'SOUTH AFRICA' }, { code: 'ZW', name: 'ZIMBABWE' }, { code: 'TZ', name: 'TANZANIA' },
  { code: 'MW', name: 'MALAWI' }, { code: 'BW', name: 'BOTSWANA' }, { code: 'NA', name: 'NAMIBIA' }, { code: 'KE', name: 'KENYA' },
  { code: 'CN', name: 'CHINA' }, { code: 'IN', name: 'INDIA' }, { code: 'GB', name: 'UNITED KINGDOM' },
]

export interface Currency {
  id: number
  Name: string
  Symbol: string
  Rate: number
  Base: boolean
}

export const currenciesOf = (store: StoreData) =>
  store.table<Currency>('currencies', () => [
    { id: 1, Name: 'Kwacha', Symbol: 'K', Rate: 1, Base: true },
    { id: 2, Name: 'US Dollar', Symbol: '$', Rate: 26.4, Base: false },
    { id: 3, Name: 'Rand', Symbol: 'R', Rate: 1.45, Base: false },
  ])

export const paymentMethodsOf = (store: StoreData) =>
  store.table('paymentMethods', () =>
    ['Cash', 'Card', 'Mobile Money', 'Bank Transfer', 'On Account'].map((name, index) => ({
      id: index + 1, name, Name: name, CurrencyName: 'Kwacha', CurrencySymbol: 'K', active: true, chartofaccount: name,
    })))
