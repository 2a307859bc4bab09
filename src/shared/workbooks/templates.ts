/** An empty workbook that is shipped with the client, filled in by its user and read by a service. */
export interface WorkbookTemplate {
  /** The workbook's name in `public/files`. */
  file: string
  /** The name that the user gets it under, where that is another. */
  savedAs?: string
  /** What a phone's share sheet calls it. */
  title: string
  /** The first row, spelled as the service wants it. */
  headers: readonly string[]
}

/** `npm run templates` writes each of these into `public/files`: run it after a change here, and commit the files. */
export const workbookTemplates = {
  recipes: {
    file: 'RecipeTemplate.xlsx',
    title: 'Recipe Template',
    headers: ['Main PLU', 'Made QTY', 'Ingredient PLU', 'Ingredient Qty'],
  },
  bulkInvoices: {
    file: 'QorvsoftSmartZephra.xlsx',
    savedAs: 'BulkInvoice.xlsx',
    title: 'Bulk Invoice Template',
    headers: [
      'S.N.',
      'Trn Date*',
      'Customer Name as per Tally*',
      'Invoice Number For Tally*',
      'Godown*',
      'PLU*',
      'Quantity *',
      'Transaction Currency *',
      'Price per unit ( Without VAT) *',
      'Transaction Amount ZMW ( Exclusive) *',
      'Fx Rate *',
      'Total Amount in ZMW (Inclusive) *',
      'VAT Amount In ZMW *',
    ],
  },
} satisfies Record<string, WorkbookTemplate>
