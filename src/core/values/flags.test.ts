/*
 * Runs one table of values against the readers of flags, so that the differences between them
 * stand side by side. Each row names a reader, the values it must take as set and those it must
 * not.
 */
import { expect, it } from 'vitest'
import { isAnythingSet, isRefused, isSet, isSettingOn, isTrue, readFlag } from './flags'

const readers = {
  isSet,
  isRefused,
  isAnythingSet,
  isTrue,
  isSettingOn,
  'readFlag, else yes': (flag: unknown) => readFlag(flag, true),
  'readFlag, else no': (flag: unknown) => readFlag(flag, false),
}

// With `readFlag`, "soon" and null fall to `otherwise`, but 2 is a no either way, as is every
// number except 1.
it.each<[keyof typeof readers, unknown[], unknown[]]>([
  ['isSet', [true, 1, '1', 'true', 'TRUE'], [false, 0, '0', 'false', 'Y', 2, '', null, undefined]],
  ['isRefused', [false, 0, '0', 'false'], [true, 1, '1', 'true', '', null, undefined]],
  ['isAnythingSet', [true, 1, '1', 2, 'Y', { id: 4 }], [false, 0, '0', 'false', ' ', '', null, undefined, {}]],
  ['isTrue', [true, 'true'], [1, '1', false, null]],
  ['isSettingOn', [true, 1, '1', 'Y', 'y', 'true', 'TRUE'], ['True', 'yes', 0, '0', null, undefined]],
  ['readFlag, else yes', [true, 1, '1', ' Yes ', 'soon', null], [false, 0, 2, '0', 'no', 'False']],
  ['readFlag, else no', [true, 1, '1', ' Yes '], [false, 0, 2, 'no', 'soon', null]],
])('%s', (name, set, unset) => {
  // Filtering for the wrong answers makes a failure list the very values that were misread.
  expect(set.filter((flag) => !readers[name](flag))).toEqual([])
  expect(unset.filter((flag) => readers[name](flag))).toEqual([])
})
