/*
 * Plays entries into the fields of one item and checks which replaced counts are brought up before
 * booking. The counts outlive each step, while the recounts are rebuilt from what they kept.
 */
import { expect, test } from 'vitest'
import { recounts } from './recounts'

const oil = { PLU: '7', Description: 'Palm oil' }

// Each entry is one visit to the field: how it was reached, then what was typed there, with null
// for an emptied field. In three places, the second scan keeps "Palm oil: 60"; the third finds 0,
// which replaces nothing worth telling, so the end is "60, then 1,250".
test.each<[string, ['scanned' | 'pressed', ...(number | null)[]][], string[]]>([
  ['counted once', [['scanned', 6, 60]], []],
  [
    'corrected in its field',
    [
      ['scanned', 60],
      ['pressed', 58],
    ],
    [],
  ],
  [
    'counted in a second place',
    [
      ['scanned', 60],
      ['scanned', 5, 58],
    ],
    ['Palm oil: 60, then 58'],
  ],
  [
    'emptied while the second count is typed',
    [
      ['scanned', 60],
      ['scanned', 5, null, 58],
    ],
    ['Palm oil: 60, then 58'],
  ],
  [
    'mistyped in the second place',
    [
      ['scanned', 60],
      ['scanned', 58],
      ['pressed', 85],
    ],
    ['Palm oil: 60, then 85'],
  ],
  [
    'counted in three places',
    [
      ['scanned', 60],
      ['scanned', 0],
      ['scanned', 1250],
    ],
    ['Palm oil: 60, then 1,250'],
  ],
  [
    'not there in the first place',
    [
      ['scanned', 0],
      ['scanned', 58],
    ],
    [],
  ],
  [
    'not there in the second place',
    [
      ['scanned', 60],
      ['scanned', 0],
    ],
    ['Palm oil: 60, then 0'],
  ],
  ['only looked at again', [['scanned', 60], ['scanned'], ['pressed', 58]], []],
  [
    'cleared, and counted anew',
    [
      ['scanned', 60],
      ['scanned', 58],
      ['pressed', null],
      ['scanned', 59],
    ],
    [],
  ],
  [
    'cleared',
    [
      ['scanned', 60],
      ['scanned', 58],
      ['pressed', null],
    ],
    [],
  ],
])('an item that was %s', (_, entries, doubts) => {
  const counts = new Map<string, number>()
  let device = recounts(counts)
  for (const [way, ...typed] of entries) {
    // A phone drops the page before each of them.
    device = recounts(counts, device.kept())
    // Must come before the typing, as it notes the count about to be replaced. The empty text
    // stands for no count and drops earlier words.
    device.enter(oil, counts.get('7') ?? '', way === 'scanned')
    for (const count of typed) {
      if (count === null) counts.delete('7')
      else counts.set('7', count)
      device.record('7')
    }
  }
  expect(device.doubts()).toEqual(doubts)
})
