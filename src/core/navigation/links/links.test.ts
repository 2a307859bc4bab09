/*
 * Checks which texts reach `window.open` and in what form, with a spy in its place that is reset
 * before each case.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openUrl, safeLink } from './links'

const open = vi.fn()
beforeEach(() => {
  open.mockReset()
  vi.spyOn(window, 'open').mockImplementation(open)
})

it.each([
  [' shop.example/a ', 'https://shop.example/a'],
  ['mailto:a@b.example', 'mailto:a@b.example'],
])('%s opens as %s', (url, address) => {
  openUrl(url)
  expect(open).toHaveBeenCalledWith(address, '_blank', 'noopener')
})

// The line break in "java\nscript:" is removed before the scheme is tested, so it is refused as
// "javascript:" is.
it.each([
  '',
  '  ',
  'null',
  undefined,
  'javascript:alert(1)',
  ' JavaScript:alert(1)',
  'java\nscript:alert(1)',
  'data:text/html,x',
])('%j opens nothing', (url) => {
  openUrl(url)
  expect(open).not.toHaveBeenCalled()
})

it('links inside messages lead to the web, mail and telephone only', () => {
  expect(['https://a.example', 'tel:0977', 'file:///etc/passwd', 'javascript:x'].map(safeLink)).toEqual([
    'https://a.example',
    'tel:0977',
    null,
    null,
  ])
})
