import { expect, it } from 'vitest'
import { placementSummary } from './fieldEditing'
import { buildPresetPayloads, duplicateLabelCoordinateSummary, layoutPresets } from './layoutPresets'

const place = { size: 1, x: 0, y: 0 }

it('places the fields that a preset knows, and warns of two that then share a spot', () => {
  const fields = [' ean13 ', 'Description', 'Logo', 'Name'].map((type, id) => ({ id, type, ...place }))
  const { updates, skipped } = buildPresetPayloads([...fields, { type: 'Price', ...place }], layoutPresets[0]!)
  expect(updates.map(({ id, size }) => [id, size])).toEqual([
    [0, 3],
    [1, 10],
    [3, 10],
  ])
  expect(skipped).toEqual(['Logo'])
  expect(duplicateLabelCoordinateSummary(updates)).toMatch(/^2 label fields share X 4 and Y 4\./)
  expect(duplicateLabelCoordinateSummary(updates.slice(0, 2))).toBe('')
})

it.each([
  ['Description', 8, 4, 4, 'left placement, near the top with a small print size.'],
  ['EAN13', 12, 20, 14, 'center placement, around the middle with a medium print size.'],
  ['barcode', 8, 55, 24, 'right placement, near the bottom with a large print size.'],
  ['Price', 30, 0, 0, 'left placement, near the top with an extra large print size.'],
])('puts %s of size %i at %i, %i into words', (type, size, x, y, words) => {
  expect(placementSummary({ type, size, x, y })).toBe(words)
})
