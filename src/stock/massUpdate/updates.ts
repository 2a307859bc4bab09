/** The items that an update concerns. The names travel also while `allItems` is on. */
export interface Scope {
  allItems: boolean
  mainCategory: string
  subCategory: string
  sub2Category: string
}

/** Empty is what wasn't chosen yet. */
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

export const flagLabels: Record<keyof FlagUpdate, string> = {
  scaleItem: 'Scale Item',
  askForDescription: 'Ask for Description',
  askForPrice: 'Ask for Price',
  getQtyFromPrice: 'Get Qty from Price Empty',
  emptyItem: 'Empty Item',
  serviceItem: 'Service Item',
  weighedBC: 'Weight Makes Price',
  bestBefore: 'Best Before (days)',
  hotKey: 'Hotkey Button #',
}

/**
 * What is still to be chosen. It never goes out empty: no category could pass for all items, and no direction for a
 * decrease.
 */
export function missingChoice(change: Change, { allItems, mainCategory }: Scope): string | undefined {
  if (!allItems && !mainCategory) return 'Choose a main category, or "Update All Products".'
  const choices: unknown[] = Object.values(change.type === 'priceChange' ? change.priceUpdate : change)
  return choices.includes('') ? 'Fill in every field of the update first.' : undefined
}

const lastHotKey = 226

export function scaleProblem({ scaleItem, bestBefore, hotKey }: FlagUpdate): string | undefined {
  if (!scaleItem) return undefined
  if (bestBefore < 0) return 'Best Before (days) must be 0 or greater.'
  return hotKey < 1 || hotKey > lastHotKey ? `Hotkey Button # must be between 1 and ${lastHotKey}.` : undefined
}
