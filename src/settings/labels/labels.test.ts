/*
 * Checks the presets, the wording of a placement, and where a field is printed after it was saved.
 * The first two call plain functions. The last two save through the demo services, change what
 * these answer, and read the position from the body of the latest print request.
 */
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { dispatch } from '@/store/store'
import type { LabelLayoutField } from '@/store/settings/settings'
import { placementSummary } from './fieldEditing'
import { buildPresetPayloads, duplicateLabelCoordinateSummary, layoutPresets } from './layoutPresets'
import { saveLabelField } from './requests'

const demo = useDemo()

const place = { size: 1, x: 0, y: 0 }

it('places the fields that a preset knows, and warns of two that then share a spot', () => {
  // The index serves as id, so the first field has id 0, which must count as an id. The Price
  // field added below has none and lands in neither list.
  const fields = [' ean13 ', 'Description', 'Logo', 'Name'].map((type, id) => ({ id, type, ...place }))
  const { updates, skipped } = buildPresetPayloads([...fields, { type: 'Price', ...place }], layoutPresets[0]!)
  expect(updates.map(({ id, size }) => [id, size])).toEqual([
    [0, 3],
    [1, 10],
    [3, 10],
  ])
  expect(skipped).toEqual(['Logo'])
  // Description and Name are the same kind, so the preset puts both at 4, 4.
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

async function printedAt() {
  const { PLU: plu } = demo.world.storeOf(undefined).stock.rows[0]!
  await dispatch('getLabelPrintData', { plu, copies: 1, printer: 'XP' })
  const { labelline } = demo.controls.requests('printing/label').at(-1)!.body as { labelline: LabelLayoutField[] }
  return labelline.find(({ type }) => type === 'Barcode')!.x
}
const readBarcode = async () => (await dispatch('labelApi'))!.find(({ type }) => type === 'Barcode')!

it('prints a field where the service has it when the answer to its last save was lost', async () => {
  const field = await readBarcode()
  await saveLabelField({ ...field, x: 11 })
  expect(await printedAt()).toBe(11)

  // The save fails for the caller, yet the service then reports 22. Printing has to follow the
  // service, not the 11 saved before.
  demo.controls.behave({ path: 'updateLabelFields', breaks: true })
  await expect(saveLabelField({ ...field, x: 22 })).rejects.toThrow()
  demo.controls.behave({ path: 'getAllLabelFields', reply: [{ ...field, x: 22 }] })
  expect(await printedAt()).toBe(22)
})

it('prints a field where another workstation has moved it since', async () => {
  const field = await readBarcode()
  await saveLabelField({ ...field, x: 11 })
  // The service answers with the field as it was read before the save, and 11 is printed all the
  // same.
  demo.controls.behave({ path: 'getAllLabelFields', reply: [field], times: 1 })
  expect(await printedAt()).toBe(11)

  expect((await readBarcode()).x).toBe(11)
  // An answer that differs from the saved 11 now wins.
  demo.controls.behave({ path: 'getAllLabelFields', reply: [{ ...field, x: 33 }] })
  expect(await printedAt()).toBe(33)
})
