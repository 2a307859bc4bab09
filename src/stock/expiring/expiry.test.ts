/*
 * Checks the window, the text and the tone of a batch on both sides of each limit, and then the
 * search.
 */
import { expect, test } from 'vitest'
import { daysText, isListed, urgencyOf } from './expiry'

const batch = (daysToExpiry: number | null) => ({ plu: 'MLK1', productName: 'Fresh Milk', daysToExpiry })

test.each([
  [-1, false, '-1d', 'bad'],
  [0, true, '0d', 'warning'],
  [7, true, '7d', 'warning'],
  [30, true, '30d', 'info'],
  [31, false, '31d', 'muted'],
  [null, false, '—', 'muted'],
])('a batch with %s days left', (days, isInWindow, text, tone) => {
  expect([isListed(batch(days), 30, ''), daysText(batch(days)), urgencyOf(batch(days))]).toEqual([
    isInWindow,
    text,
    tone,
  ])
  // Neither null nor 0 narrows the list, so even a batch without a date shows.
  expect(isListed(batch(days), null, '') && isListed(batch(days), 0, '')).toBe(true)
  // Only the batch at -1 has the bad tone, so it alone may be listed as expired.
  expect(isListed(batch(days), 'expired', '')).toBe(tone === 'bad')
})

test('the search looks at code and name, in any case', () => {
  expect(['mlk', 'SH MI', 'bread'].map((text) => isListed(batch(3), 30, text))).toEqual([true, true, false])
})
