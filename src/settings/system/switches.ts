import type { BasicSettingsRecord } from '@/shared/basicSettings/basicSettings'

/** How the tills of a store behave, in the order of the form. */
export const switches = [
  {
    field: 'allowBelowZero',
    label: 'Allow Below Zero Stock',
    note: 'Permits selling when available quantity is insufficient.',
  },
  { field: 'checkDigit', label: 'Check Digit', note: 'Validates codes using check digit logic.' },
  { field: 'priceMakesPrice', label: 'Scale Price Makes Price', note: 'Uses scale-embedded pricing during sales.' },
  { field: 'useSeperateLine', label: 'Sell Items on Separate Line', note: 'Prevents line merging for repeated items.' },
  { field: 'printLogo', label: 'Print Logo', note: 'Displays your store logo on receipts/invoices.' },
  { field: 'printDoubleInv', label: 'Print Double Invoice', note: 'Generates duplicate printed invoice copies.' },
  {
    field: 'allowOfflineInvoicing',
    label: 'Allow Offline Invoicing',
    note: 'Lets POS continue invoicing during connectivity downtime.',
  },
  { field: 'hideNextSale', label: 'Hide Next Sale', note: 'Conceals automatic next-sale prompts.' },
  {
    field: 'priceExclTourismLevy',
    label: 'Price Excl Tourism Levy',
    note: 'Treats displayed prices as levy-exclusive values.',
  },
  {
    field: 'includeSorvantaInAnalytics',
    label: 'Include Sorvanta in Analytics',
    note: 'Includes Sorvanta transactions in sales reports.',
  },
] as const satisfies { field: keyof BasicSettingsRecord; label: string; note: string }[]
