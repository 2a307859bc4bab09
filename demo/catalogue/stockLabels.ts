/*
 * Answers requests for shelf labels in three ways: as fields laid out for a label printer, as a
 * count of the labels an online printer was sent, and as a PDF with one line for each code. The
 * first and the last look the item up in the store and share one way of writing its price.
 */
import type { Demo } from '../demo.ts'
import { pdf } from '../printout.ts'
import type { StockItem } from './catalogue.data.ts'
import { currenciesOf } from '../finance/currencies.data.ts'
import type { StoreData } from '../world/world.ts'
import { itemOf } from './stock.ts'

/** Shelf labels, as data for a printer and as a document. */
export function stockLabelServices({ backOffice, onlinePrinting, printing }: Demo): void {
  backOffice.get('stockUtils/:db/getLabelPrintData', ({ store, query }) => {
    const label = labelOf(store, itemOf(store, query.plu))
    // A missing, zero or unreadable number of copies counts as one, and one copy is answered as a
    // bare label, not as a list.
    const copies = Number(query.copies) || 1
    return copies === 1 ? label : Array.from({ length: copies }, () => label)
  })
  onlinePrinting.post('printing/label/:printer', ({ params, body }) => ({
    success: true,
    printer: params.printer,
    printed: Array.isArray(body) ? body.length : 1,
  }))
  printing.post('Stock/:db/generateLabels', ({ store, body }) =>
    pdf(
      body
        .map((plu: string) => itemOf(store, plu))
        .map((item: StockItem) => `${item.Description}   ${priceOf(store, item)}   ${item.PLU}`),
    ),
  )
}

/**
 * A currency that the store's table lacks is shown as K, so 12.5 reads "K 12.50".
 */
const priceOf = (store: StoreData, { SellingIncl, currency }: StockItem) =>
  `${currenciesOf(store).find(currency)?.Symbol ?? 'K'} ${SellingIncl.toFixed(2)}`

function labelOf(store: StoreData, item: StockItem) {
  const { PLU, Description } = item
  return {
    LabelWidth: 50,
    LabelHeight: 30,
    LabNum: 1,
    labelline: [
      { Type: 'Description', X: 2, Y: 3, Size: 9, Value: Description },
      { Type: 'SellingPrice', X: 2, Y: 10, Size: 16, Value: priceOf(store, item) },
      { Type: 'Barcode', X: 2, Y: 19, Size: 30, Value: PLU },
    ],
  }
}
