import { toNumber } from '@/core/values/numbers'
import type { FlowMode } from '@/shared/catalogueGrid/cataloguePages'
import type { StockRow } from '@/store/catalogue/stockItem'
import type { CategoryChoice, StockTakeScope } from '@/store/stockWork/stockTake'

/** The kinds of stock take, by the texts that the services know them by. */
export const countTypes = {
  full: 'Full Stock Take (All - Items)',
  department: 'Department',
  custom: 'Custom Stock Take',
  workbook: 'Import Stock Take',
  belowMinimum: 'Below minimum',
  negative: 'Negative stock',
} as const

export type CountType = (typeof countTypes)[keyof typeof countTypes]

/** What is to be counted, and how. */
export interface CountPlan {
  type: CountType
  flowMode: FlowMode
  /** Empty unless a department is counted. */
  categories: CategoryChoice
  /** The saved list of a custom stock take. */
  listId: number | string | null
}

export const canBeOptimized = (type: CountType) => type === countTypes.full || type === countTypes.department

/** Why the count can't start; nothing when it can. */
export function planProblem({ type, flowMode, categories, listId }: CountPlan): string | undefined {
  if (flowMode === 'optimized' && !canBeOptimized(type))
    return 'Optimized mode supports Full Stock Take and Department only.'
  if (type === countTypes.department && !categories.main) return 'Please select a Main Category first.'
  if (type === countTypes.custom && listId === null) return 'Please select a Stock Take List first.'
  return undefined
}

export function scopeOf({ type, categories: { main, sub, sub2 } }: CountPlan): StockTakeScope {
  const mode = type === countTypes.department ? 'FILTERED' : 'FULL'
  return { department: main || null, subDep: sub || null, subDep2: sub2 || null, mode }
}

/** The services don't narrow by quantity, so two kinds of count pick their items out of the whole catalogue. */
export function isToBeCounted(type: CountType, item: Partial<StockRow>): boolean {
  const quantity = toNumber(item.QTY, NaN)
  if (type === countTypes.negative) return quantity < 0
  return type !== countTypes.belowMinimum || quantity < toNumber(item.StockSetting?.minLevel ?? item.minLevel)
}
