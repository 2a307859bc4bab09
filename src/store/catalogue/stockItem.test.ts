/*
 * Checks the plain functions around a stock item: completing a loaded one, shaping it for sending
 * and telling why it can't be saved. No store or dialog is involved. Each test builds its item
 * from newStockItem and overrides just the fields it is about, so the defaults there are part of
 * what is tested.
 */
import { expect, test } from 'vitest'
import {
  codeProblem,
  creatingProblem,
  forEditing,
  newStockItem,
  readyToSave,
  savingProblem,
  type StockItemRecord,
  type StockSettingRecord,
} from './stockItem'

/**
 * Settings have a parameter of their own because they are merged one level deeper; given among the
 * fields, they would be overwritten by the last key.
 */
const item = (fields: Partial<StockItemRecord> = {}, settings: Partial<StockSettingRecord> = {}): StockItemRecord => {
  const start = newStockItem()
  return {
    ...start,
    PLU: '600100',
    Description: 'Bread',
    ...fields,
    StockSetting: { ...start.StockSetting, ...settings },
  }
}

test('an older item is completed before it is edited', () => {
  // Null stands for what is missing altogether, and the country holds the word "null" as text,
  // which must count as no country too.
  const older = {
    ...item({ Department: 'FRESH fruit', countryOfOrigin: 'null', currency: undefined }),
    SubDep: null,
    StockSetting: null,
  }
  expect(forEditing(older as unknown as StockItemRecord, 3)).toMatchObject({
    Department: 'Fresh Fruit',
    SubDep: '',
    countryOfOrigin: 'ZM',
    currency: 3,
    StockSetting: { StockCode: '600100', Printer: '0' },
  })
})

test('an item goes out with what follows from its fields, and without what the services keep themselves', () => {
  // NonStock turns the quantity of 12.5 into 0, and the cost typed as text becomes a number.
  const loaded = item(
    {
      FastLine: true,
      InclCost: '12.5' as unknown as number,
      QTY: 12.5,
      CreatedDate: '2026-01-02',
      image: 'x',
      Image: 'x',
    },
    { NonStock: true, AskForPrice: true, askForDesc: true },
  )
  const sent = readyToSave(loaded, true)
  expect(sent).toMatchObject({
    FastLine: 1,
    InclCost: 12.5,
    QTY: 0,
    StockSetting: { StockCode: '600100', askForPriceDesc: true },
  })
  for (const field of ['CreatedDate', 'image', 'Image']) expect(sent).not.toHaveProperty(field)
  // The stored mark is true, but it is worked out anew from both switches, and askForDesc is off.
  expect(readyToSave(item({}, { askForPriceDesc: true, AskForPrice: true }), true).StockSetting.askForPriceDesc).toBe(
    false,
  )
})

test('both spellings of the mark for a single item out of a case say what its switch says', () => {
  const settingsSent = (settings: Partial<StockSettingRecord>) => readyToSave(item({}, settings), true).StockSetting
  // CaseItem wins where the two disagree. The other spelling is sent only if the item came with
  // it, as the last line here shows.
  expect(settingsSent({ CaseItem: true, caseItem: false })).toMatchObject({ CaseItem: true, caseItem: true })
  expect(settingsSent({ caseItem: true })).toMatchObject({ caseItem: true })
  expect(settingsSent({ CaseItem: true })).not.toHaveProperty('caseItem')
})

// Only a definite false forces label A; undefined means not known yet and keeps C3. TOT becomes A
// even for a registered store.
test.each<[label: string, isVatRegistered: boolean | undefined, sent: string]>([
  ['C3', true, 'C3'],
  ['C3', false, 'A'],
  ['C3', undefined, 'C3'],
  ['TOT', true, 'A'],
])('label %s in a store whose VAT registration is %s goes out as %s', (TaxLabels, isVatRegistered, sent) => {
  expect(readyToSave(item({ TaxLabels }), isVatRegistered).TaxLabels).toBe(sent)
})

test.each<[StockItemRecord, Parameters<typeof savingProblem>[1], string | undefined]>([
  [item({ archived: true }), { wasArchived: true }, 'Item is archived. Unarchive to save changes.'],
  [item({ archived: true }), {}, undefined],
  [item({ TaxLabels: 'B' }, { mtv: 0 }), {}, 'The recommended retail price cannot be 0 or less when Tax Label is B.'],
  [item({ TaxLabels: 'B' }, { mtv: undefined }), {}, undefined],
  [item({ TaxLabels: 'B' }, { mtv: 0 }), { isVatUnknown: true }, undefined],
  [item({}, { minLevel: 5, maxLevel: 5 }), {}, 'Ideal Stock QTY must be greater than Minimum Stock QTY.'],
  [item({}, { minLevel: 5, maxLevel: 5.001 }), {}, undefined],
  [item({ package_unit: 'BG' }), { hasPackaging: true }, 'Please set Item Unit of Measure'],
])('what keeps an item from being saved', (checked, circumstances, problem) => {
  expect(savingProblem(checked, circumstances)?.text).toBe(problem)
})

test('flags sent as "0" are off', () => {
  // The text "0" is truthy in JavaScript, so a plain truth test would empty the quantity and take
  // the item for archived.
  const off = { NonStock: '0', AskForPrice: '0', askForDesc: '0' } as unknown as StockSettingRecord
  const sent = readyToSave(item({ QTY: 12, archived: '0' as unknown as boolean }, off), true)
  expect(sent).toMatchObject({ QTY: 12, StockSetting: { askForPriceDesc: false } })
  expect(savingProblem(sent, { wasArchived: true })).toBeNull()
})

test('an item needs a name, and a code that can stand in an address', () => {
  const nameless = item({ Description: '  ' })
  expect(creatingProblem(nameless)?.text).toContain('name')
  expect(savingProblem(nameless)?.text).toContain('name')
  // The filter keeps the codes for which a problem is reported; a dot or a slash inside a longer
  // code is allowed.
  expect(['', '.', '..', '1.5', 'A/B'].filter(codeProblem)).toEqual(['', '.', '..'])
})
