/*
 * Checks both shapes in which a group's rights arrive, a list and a record, and which rows may be
 * switched.
 */
import { expect, it } from 'vitest'
import { isSwitchable, readGroupFields } from './groupFields'

it('reads a list in its order, and lets only named flags be switched', () => {
  const fields = readGroupFields([
    { field: 'GRV', title: 'Receive', value: '0' },
    { key: 'limit', value: 500 },
    { title: 'Refund', value: true },
    { value: 1 },
  ])
  // 500 is no flag, and the last row's 1 has no name to be saved under; its key comes from its
  // index, 3.
  expect(fields.map((row) => [row.key, row.field, row.title, isSwitchable(row)])).toEqual([
    ['GRV', 'GRV', 'Receive', true],
    ['limit', 'limit', 'limit', false],
    ['Refund', 'Refund', 'Refund', true],
    ['row_3', '', '', false],
  ])
})

it('reads a record by readable titles, and keeps what names the group out of sight', () => {
  const fields = readGroupFields({ void_all: 1, GroupName: 'Cashier', allowBackDatingEntries: 0 })
  // Sorted by title, not in the order received.
  expect(fields.map(({ title, isHidden }) => [title, isHidden])).toEqual([
    ['Allow Back Dating Entries', false],
    ['GroupName', true],
    ['Void all', false],
  ])
})
