/*
 * Checks the key map's functions on small literal maps.
 */
import { expect, it } from 'vitest'
import { cleared, duplicatesIn, readyToSave, withDefaults } from './keyMap'

it("keeps the store's own id through defaults and clearing, and makes none up", () => {
  expect(withDefaults({ id: 5 })).toMatchObject({ id: 5, Cash: 'F2' })
  expect(cleared({ id: 5, Cash: 'F2' })).toEqual({ id: 5, Cash: '' })
  expect(withDefaults({})).not.toHaveProperty('id')
})

it('sends every value as text, and the hidden functions empty', () => {
  const sent = readyToSave({ id: 5, Cash: ' F2 ', Card: null, Void: 0, Undo: 'F12' })
  // `Void: 0` comes out empty and not as "0", because `value || ''` replaces it before the text is
  // made.
  expect(sent).toMatchObject({ id: '5', Cash: 'F2', Card: '', Void: '', Undo: '', PC: '' })
})

it('names keys held twice in the order of the map, without the hidden functions', () => {
  const map = { Cash: 'F2', LogOff: 'END', OpenDrwer: 'F2', Undo: 'F2', Refund: 'END' }
  expect(duplicatesIn(readyToSave(map))).toBe('"F2": Cash Payment, Open Drawer; "END": Log Out, Refund')
})

it('has defaults that can be saved', () => {
  // The bare defaults do clash: `CashUp` and `Undo` hold F12, `PriceChange` and `chequePay` F9.
  // Emptying the hidden fields leaves F12 to `CashUp` alone.
  expect(duplicatesIn(readyToSave(withDefaults({})))).toBe('')
})
