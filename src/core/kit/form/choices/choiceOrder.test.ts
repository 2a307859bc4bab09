/*
 * Checks the two answers to a typed text: beginningFirst puts the likeliest name in front, and
 * meantUnseen takes an item that nobody has seen yet, or none when in doubt.
 */
import { expect, it } from 'vitest'
import { beginningFirst, meantUnseen } from './choiceOrder'

// For "batch 1" the title " batch 1 02 12 2026 " begins with the whole typed words and gets place
// 2, while Batch 12 begins with " batch 1" alone and gets place 3.
it.each([
  ['petty cash', 'Petty Cash'],
  ['kit', 'Kitchen Safe'],
  ['branch', 'Petty Cash Branch'],
  ['dollar', 'Main Safe (Dollar)'],
  ['main  safe', 'Main Safe'],
  ['banda', 'J. Banda'],
  ['batch 1', 'Batch 1 - 02/12/2026'],
  ['meal 5kg', 'Mealie Meal 5kg'],
  ['cola 1 l', 'Cola Zero 1 L'],
  ['safe, kitwe', 'Main Safe Kitwe'],
])('puts what "%s" most likely means first', (text, first) => {
  const names = [
    ...['Subranch Bank', 'Petty Cash Branch', 'Petty Cash Kitwe', 'Petty Cash', 'Kitchen Safe', 'Eurodollars'],
    ...['Main Safe Kitwe', 'Main Safe (Dollar)', 'Main Safe', 'Chibanda', 'J. Banda', 'Batch 12 - 03/12/2026'],
    ...[
      'Batch 1 - 02/12/2026',
      'Mealie Meal 25kg',
      'Mealie Meal 2.5kg',
      'Mealie Meal 5kg',
      'Cola Zero 1.3 L',
      'Cola Zero 1 L',
    ],
  ]
  expect(beginningFirst(names, text, String)[0]).toBe(first)
})

it.each([
  ['banda', ['Banda', 'Banda Transport', 'Chibanda'], 'Banda'],
  ['banda', ['Banda', 'Banda'], undefined],
  ['ban', ['Banda'], 'Banda'],
  ['ban', ['Banda', 'Banda Transport'], undefined],
  ['banda', ['Chibanda'], undefined],
  ['air', ['Airtime', 'Hair Salon', 'Repairs'], 'Airtime'],
  ['meal 5kg', ['Mealie Meal 25kg'], undefined],
  // A further barcode of the item.
  ['6009', ['Mealie Meal 25kg'], 'Mealie Meal 25kg'],
  ['6001000388871', ['Mealie Meal 25kg'], 'Mealie Meal 25kg'],
  // Part of the item's own code.
  ['8871', ['Mealie Meal 25kg'], undefined],
  ['6001', ['Mealie Meal 25kg'], undefined],
])('takes for "%s" among %j, which nobody has seen yet, %s', (text, found, meant) => {
  // All items get this one key. 8871 is a part of it and rules the item out, while 6009 is in
  // neither title nor key, rules nothing out and so leaves the only item found.
  const keyOf = () => '6001000388871'
  expect(meantUnseen(found, text, String, keyOf)).toBe(meant)
})
