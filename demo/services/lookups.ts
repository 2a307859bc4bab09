/*
 * Registers routes that answer with fixed values, apart from the smart invoicing one, which reads
 * a flag from the store the request names. The handlers look up the two lists only when a request
 * comes in, so it does no harm that both are declared below the function.
 */
import type { Demo } from '../demo.ts'

/** The lists that every session loads: tax labels, countries, and the store's standing. */
export function lookupServices({ backOffice, franchise, loyalty, tickets }: Demo): void {
  backOffice.get('zra_category/:db/getAll', () => taxLabels)
  backOffice.get('currency/maindb/getZraSupportedCountries', () => countries)
  loyalty.get(':db/registered', () => ({ success: true }))
  franchise.get('GRV/:db/checkSmartInvoicing', ({ store }) => store.info.isSmartInvoicing)
  tickets.get('smartInvoiceOnboard/checkDocumentSubmissionStatus', () => true)
}

/**
 * TaxRate is a fraction, not a percentage: 0.16 stands for 16%, so a net 100 carries 16 of tax.
 * Labels with no tax to add hold 0.
 */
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
