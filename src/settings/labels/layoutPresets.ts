/*
 * Holds ready layouts for three label sizes and applies one to the fields of a label. A field's
 * type is mapped to one of three kinds, and the kind picks size and position from the preset.
 * Fields of the same kind therefore land on the same spot, which the duplicate check can then
 * report. Nothing is saved here; the caller gets new field objects.
 */
import type { LabelLayoutField } from '@/store/settings/settings'

type FieldKind = 'Description' | 'Barcode' | 'SellingPrice'

export interface LabelLayoutPreset {
  id: string
  label: string
  hint: string
  /**
   * The Record makes the compiler ask every preset for all three kinds.
   */
  fields: Record<FieldKind, Pick<LabelLayoutField, 'size' | 'x' | 'y'>>
}

export const layoutPresets: LabelLayoutPreset[] = [
  {
    id: 'compact-38x25',
    label: 'Compact 38×25',
    hint: 'Zijiang / small shelf labels — name top, barcode mid, price bottom',
    fields: {
      Description: { size: 10, x: 4, y: 4 },
      Barcode: { size: 3, x: 6, y: 12 },
      SellingPrice: { size: 16, x: 6, y: 24 },
    },
  },
  {
    id: 'medium-50x30',
    label: 'Medium 50×30',
    hint: 'Wider shelf labels — slightly larger type',
    fields: {
      Description: { size: 12, x: 5, y: 4 },
      Barcode: { size: 4, x: 7, y: 12 },
      SellingPrice: { size: 18, x: 7, y: 24 },
    },
  },
  {
    id: 'large-60x40',
    label: 'Large 60×40',
    hint: 'Large stickers — biggest type still non-overlapping',
    fields: {
      Description: { size: 14, x: 5, y: 5 },
      Barcode: { size: 5, x: 8, y: 12 },
      SellingPrice: { size: 20, x: 8, y: 25 },
    },
  },
]

const kindsByType: Record<string, FieldKind> = {
  BARCODE: 'Barcode',
  CODE128: 'Barcode',
  EAN13: 'Barcode',
  UPC: 'Barcode',
  SELLINGPRICE: 'SellingPrice',
  PRICE: 'SellingPrice',
  SELLING_PRICE: 'SellingPrice',
  DESCRIPTION: 'Description',
  DESC: 'Description',
  NAME: 'Description',
  TEXT: 'Description',
}

/** The fields as the preset places them, and the types that it has no place for. */
export function buildPresetPayloads(fields: LabelLayoutField[], preset: LabelLayoutPreset) {
  const updates: LabelLayoutField[] = []
  const skipped: string[] = []
  for (const { id, type } of fields.filter(hasId)) {
    // Spaces and case don't matter: ' ean13 ' becomes EAN13 and so Barcode. A null type finds no
    // kind and is not reported as skipped either.
    const kind = kindsByType[(type ?? '').trim().toUpperCase()]
    if (kind) updates.push({ id, type, ...preset.fields[kind] })
    else if (type) skipped.push(type)
  }
  return { updates, skipped }
}

/** Only such a field can be saved. */
export function hasId({ id }: LabelLayoutField): boolean {
  // An id of 0 passes; null, undefined and an empty string don't.
  return (id ?? '') !== ''
}

/** A warning about the first spot that several fields share; empty when each has its own. */
export function duplicateLabelCoordinateSummary(fields: LabelLayoutField[]): string {
  // Numbers and numeric strings compare alike, as 4 and '4' both read X 4. A coordinate that is no
  // finite number takes its field out of the check.
  const spots = fields
    .map(({ x, y }) => [Number(x), Number(y)])
    .filter((spot) => spot.every(Number.isFinite))
    .map(([x, y]) => `X ${x} and Y ${y}`)
  const countOf = (spot: string) => spots.filter((other) => other === spot).length
  const shared = spots.find((spot) => countOf(spot) > 1)
  return shared
    ? `${countOf(shared)} label fields share ${shared}. They may print on top of each other until the layout is adjusted.`
    : ''
}
