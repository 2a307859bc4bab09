/*
 * Runs public/settings.js with a plain object as its `window`, then compares the key names, order
 * included, with those of `settings`.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { settings } from './settings'

it('the file that a deployment fills in names every setting', () => {
  const page: { backOfficeSettings?: object } = {}
  new Function('window', readFileSync('public/settings.js', 'utf8'))(page)
  expect(Object.keys(page.backOfficeSettings!)).toEqual(Object.keys(settings))
})
