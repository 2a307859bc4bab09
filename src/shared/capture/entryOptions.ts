/** What tells the entry panels of the capture screens apart. With nothing said it is that of a plain order. */
export interface EntryOptions {
  /** Goods are received: there is an expiry date, selling prices can be typed, and nothing is ordered below minimum. */
  isVoucher?: boolean
  /** What is typed goes back to the supplier. */
  isReturn?: boolean
  /** Of the figures that are worked out; 2 unless given. */
  decimals?: number
  /** False for employees who may not see prices. */
  hasPricing?: boolean
  hasExclusiveCost?: boolean
  hasPriceLevels?: boolean
  /** Shows the last costs and the average cost. */
  hasAverageCost?: boolean
  /** A line that sells below its average cost can't be added. */
  refusesLoss?: boolean
  /** While a line is being edited, no other can take its place in the panel. */
  holdsEdit?: boolean
  /** The gross profit stands under the selling price too. */
  repeatsProfit?: boolean
  addLabel?: string
  /** Said in place of the usual words when the quantity is missing. */
  quantityWarning?: string
}
