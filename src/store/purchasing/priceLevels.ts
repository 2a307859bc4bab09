/*
 * Names the five price levels and reads them: `levelsOf` makes an item's levels numbers, `levelOf`
 * lets a line's own fields override its `oldLevels`.
 */
import { toNumber } from '@/core/values/numbers'
import type { GrvLine, PriceLevels } from './stockReceive'

export const priceLevelKeys = ['Price1', 'Price2', 'Price3', 'Price4', 'Price5'] as const

export const levelsOf = (item: PriceLevels): PriceLevels =>
  Object.fromEntries(priceLevelKeys.map((key) => [key, toNumber(item[key])]))

/** The item's own unless it was typed. */
export const levelOf = (line: GrvLine, key: (typeof priceLevelKeys)[number]) => ({ ...line.oldLevels, ...line })[key]
