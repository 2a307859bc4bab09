/*
 * Checks that flags of several types reach the right tab, and that `undefined` reaches neither.
 */
import { expect, it } from 'vitest'
import { byArchiveTab } from './archive'

it('parts the archived from the others, however the service marks them', () => {
  const people = [true, '1', false, 0, '0', undefined].map((archived) => ({ archived }))
  expect(byArchiveTab(people)).toEqual({ active: people.slice(2, 5), archived: people.slice(0, 2) })
})
