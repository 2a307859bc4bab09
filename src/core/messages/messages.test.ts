/*
 * These cases feed arbitrary values, a blocking warning and bulk replies through the message
 * functions, then read what was queued. They share the module's toast list and question list, so
 * each case expects its own entry at index 0.
 */
import { beforeEach, expect, it } from 'vitest'
import { loadingOverlay, showLoading } from './loading'
import { showBulkResults, showError, throwErr } from './messages'
import { openQuestions } from '@/core/dialogs/questions'
import { toasts } from './toasts'

beforeEach(() => {
  // Emptying the array in place keeps the one reactive list that the toast service pushes to.
  toasts.length = 0
})

// The last row puts the cut at 300 characters before the dots: the opening `{"text":"` takes 9,
// which leaves 291 of the 400.
it.each([
  [null, 'An unexpected error occurred.'],
  ['  ', 'An unexpected error occurred.'],
  [new Error('Till is open'), 'Till is open'],
  ['<html><body>502</body></html>', 'A service error page was returned. Please try again.'],
  [{ message: '', Error: ' Code used ' }, 'Code used'],
  [{ code: 4 }, '{"code":4}'],
  [{ text: 'x'.repeat(400) }, `{"text":"${'x'.repeat(291)}...`],
])('%o becomes a sentence', (value, message) => {
  showError(value)
  expect(toasts[0]).toMatchObject({ type: 'error', title: 'Error', message })
})

it('a warning that must be read frees the screen first', async () => {
  showLoading()
  const closed = throwErr('No price', ' ')
  // throwErr resets the overlay and opens its question before it first waits, so both can be
  // checked while its promise is pending.
  expect(loadingOverlay.count).toBe(0)
  expect(openQuestions[0]?.question).toMatchObject({ title: 'An Error Occurred', text: 'No price' })
  openQuestions[0]!.answer({ by: 'confirm', confirmed: true, values: {} })
  await closed
})

it.each([
  [{ totalSucceeded: 3, totalFailed: 0 }, 'success', 'Bulk edit: 3 recipes updated successfully.'],
  [{ deleted: 2, notFound: ['a'], failed: [] }, 'warning', 'Bulk edit: 2 succeeded, 1 failed (open details).'],
  [{ succeeded: ['a'], failed: ['b'] }, 'warning', 'Bulk edit: 1 succeeded, 1 failed (open details).'],
  [{ deletedRecipes: 0 }, 'info', 'Bulk edit: no recipes processed.'],
  [{ totalFailed: 1 }, 'error', 'Bulk edit: All 1 recipe failed (open details).'],
])('bulk work that answered %o', (result, type, message) => {
  showBulkResults(result)
  expect(toasts[0]).toMatchObject({ type, message })
})
