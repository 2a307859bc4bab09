/*
 * Lists the tax labels of invoices with rates written as fractions, so 16% is 0.16; labels can
 * share a rate, which therefore doesn't identify one.
 */
import type { TaxLabelRecord } from '../../src/core/storage/records.ts'

export const taxLabels: (TaxLabelRecord & { id: number })[] = [
  { id: 1, TaxLabel: 'A', TaxName: 'Standard Rated 16%', TaxRate: 0.16 },
  { id: 2, TaxLabel: 'B', TaxName: 'Minimum Taxable Value 16%', TaxRate: 0.16 },
  { id: 3, TaxLabel: 'C1', TaxName: 'Exports 0%', TaxRate: 0 },
  { id: 4, TaxLabel: 'C2', TaxName: 'Zero-rating Local Purchase Order 0%', TaxRate: 0 },
  { id: 5, TaxLabel: 'C3', TaxName: 'Zero-rated by nature 0%', TaxRate: 0 },
  { id: 6, TaxLabel: 'D', TaxName: 'Exempt', TaxRate: 0 },
  { id: 7, TaxLabel: 'TOT', TaxName: 'Turnover Tax', TaxRate: 0 },
]
