/*
 * Gives the limits and names for placing a label field, and puts its place and size into words.
 * The summary picks the size range by field type, then sorts x, y and size into thirds of their
 * ranges with the same helper.
 */
import type { LabelLayoutField } from '@/store/settings/settings'

export interface Range {
  min: number
  max: number
}

/** Millimetres from the left and the top edge. */
export const across: Range = { min: 0, max: 40 }
export const down: Range = { min: 0, max: 30 }

export const quickPositions = [
  { label: 'Top Left', x: 4, y: 4 },
  { label: 'Top Center', x: 20, y: 4 },
  { label: 'Center', x: 20, y: 14 },
  { label: 'Bottom Center', x: 20, y: 24 },
]

const barcodeSizes = { label: 'Barcode size', min: 1, max: 8, unit: 'dots', usual: { XS: 1, S: 2, M: 3, L: 5 } }
const textSizes = {
  label: 'Text size',
  min: 6,
  max: 22,
  unit: 'points',
  usual: { Small: 8, Medium: 12, Large: 16, XL: 20 },
}

export function sizesOf(type: string | null): Range & { label: string; unit: string; usual: Record<string, number> } {
  // Only BARCODE, in any case, is measured in dots. EAN13 or a null type gets the text range.
  return type?.toUpperCase() === 'BARCODE' ? barcodeSizes : textSizes
}

const friendlyNames: Record<string, string> = {
  BARCODE: 'Barcode field',
  SELLINGPRICE: 'Price field',
  PRICE: 'Price field',
  DESCRIPTION: 'Description field',
}

export function friendlyName(type: string | null): string {
  return type ? (friendlyNames[type.toUpperCase()] ?? type) : 'Label field'
}

/** Where a field stands and how large it is, in words. */
export function placementSummary({ type, size, x, y }: LabelLayoutField): string {
  const sizes = sizesOf(type)
  const side = byThirds(x, across, ['left', 'center', 'right'])
  const height = byThirds(y, down, ['near the top', 'around the middle', 'near the bottom'])
  // Above the maximum the thirds would still say large, so this case is tested first.
  const print = size > sizes.max ? 'an extra large' : byThirds(size, sizes, ['a small', 'a medium', 'a large'])
  return `${side} placement, ${height} with ${print} print size.`
}

function byThirds(value: number, { min, max }: Range, [low, middle, high]: [string, string, string]): string {
  // An x of 20 gives 3 * 20 / 40 = 1.5, the middle. Exactly 1 or 2 is still the middle, and a
  // value beyond the range, such as 55, falls to the outer word.
  const thirds = (3 * (value - min)) / (max - min)
  return thirds < 1 ? low : thirds > 2 ? high : middle
}
