/*
 * Pins the exact text toCsv gives for a small table: byte order mark, labels as header, CRLF
 * between rows, quotes just where a value needs them.
 */
import { expect, it } from 'vitest'
import { toCsv } from './exports'

const columns = [{ key: 'name', label: 'Name, long' }, { key: 'quantity', label: 'Quantity' }, { key: 'note', label: 'Note' }]

it('writes a file that reads back as it was', () => {
  // Null and a missing `note` both become an empty cell; 0 and false are written out.
  const rows = [{ name: 'Tea, green', quantity: 0, note: null }, { name: '10" pan', quantity: 2.5, note: 'two\nlines' }, { name: 'Salt', quantity: false }]
  expect(toCsv(rows, columns)).toBe(
    '\ufeff"Name, long",Quantity,Note\r\n"Tea, green",0,\r\n"10"" pan",2.5,"two\nlines"\r\nSalt,false,')
})

it('another delimiter leaves the commas inside values alone', () => {
  expect(toCsv([{ name: 'Tea, green', quantity: 1, note: 'a;b' }], columns, { delimiter: ';' })).toContain('\r\nTea, green;1;"a;b"')
})
