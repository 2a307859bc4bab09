import type { LabelLayoutField } from '@/store/settings/settings'
import type { LabelLine, LabelPlace, LabelPrintData } from './stockLabels'

/** Names under which one kind of label field is known; its own name comes first. */
const kinds = [
  ['barcode', 'ean', 'upc', 'bar'],
  ['price', 'sellingprice', 'retailprice', 'saleprice', 'unitprice'],
  ['name', 'description', 'desc', 'productname', 'itemname'],
  ['sku', 'plu', 'code', 'itemcode', 'stockcode', 'barcodeid'],
  ['weight', 'mass', 'netweight'],
  ['department', 'dept', 'category', 'subdept'],
  ['image', 'logo', 'picture', 'pic'],
]

/**
 * Puts the lines of a label where the store's own layout has them. A line finds its place by its type as it is written, by
 * its plain name, by its kind, and at last by its position in the layout.
 */
export function withSavedLayout(
  label: LabelPrintData,
  saved: LabelLayoutField[],
  overrides: Record<string, LabelPlace>,
): LabelPrintData {
  if (!Array.isArray(label.labelline)) return label
  const places = new Map<string, LabelPlace>()
  // If the layout has several fields of one kind, the first one is used.
  for (const field of saved)
    for (const name of [plainName(field.type), kindOf(field.type)]) if (!places.has(name)) places.set(name, field)

  return {
    ...label,
    labelline: label.labelline.map((line, position) => (line.type ? moved(line, placeOf(line.type, position)) : line)),
  }

  function placeOf(type: string, position: number): LabelPlace | undefined {
    const names = [plainName(type), kindOf(type)]
    const override = [type, ...names].map((name) => overrides[name]).find(Boolean)
    if (override && [override.size, override.x, override.y].some(isGiven)) return override
    return names.map((name) => places.get(name)).find(Boolean) ?? saved[position]
  }
}

function moved(line: LabelLine, place: LabelPlace | undefined): LabelLine {
  if (!place) return line
  const given = Object.entries({ size: place.size, x: place.x, y: place.y }).filter(([, value]) => isGiven(value))
  return { ...line, ...Object.fromEntries(given) }
}

const isGiven = (value: unknown) => value !== undefined
const plainName = (type: unknown) =>
  String(type ?? '')
    .toLowerCase()
    .replace(/[\s_-]+/g, '')

function kindOf(type: unknown): string {
  const name = plainName(type)
  return kinds.find((names) => names.includes(name))?.[0] ?? name
}
