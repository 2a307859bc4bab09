/** The items that an update concerns. The names travel also while `allItems` is on. */
export interface Scope {
  allItems: boolean
  mainCategory: string
  subCategory: string
  sub2Category: string
}

/** What wasn't chosen travels empty: the service answers for it. */
export interface PriceUpdate {
  isIncrease: boolean | ''
  isPercentage: boolean | ''
  /** The decimals that are kept. */
  rounding: 0 | 2 | ''
  updateFrom: string
  priceToUpdate: string
  value: string
}

export type FlagUpdate = ReturnType<typeof noFlags>

export type Change =
  | { type: 'printer'; Printer: string }
  | { type: 'cookingLink'; cookingLink: number | string }
  | { type: 'priceChange'; priceUpdate: PriceUpdate }
  | { type: 'taxLabel'; taxCode: string }
  | { type: 'itemFlags'; flagUpdate: FlagUpdate }

export type MassUpdateRequest = Change & Scope

export const noFlags = () => ({
  scaleItem: false,
  askForPrice: false,
  askForDescription: false,
  getQtyFromPrice: false,
  emptyItem: false,
  serviceItem: false,
  weighedBC: false,
  bestBefore: 0,
  hotKey: 0,
})

const lastHotKey = 226

export function scaleProblem({ scaleItem, bestBefore, hotKey }: FlagUpdate): string | undefined {
  if (!scaleItem) return undefined
  if (bestBefore < 0) return 'Best Before (days) must be 0 or greater.'
  return hotKey < 1 || hotKey > lastHotKey ? `Hotkey Button # must be between 1 and ${lastHotKey}.` : undefined
}
