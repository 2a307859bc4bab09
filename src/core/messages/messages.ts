/*
 * Turns whatever a screen has to tell into a toast or a dialog. Values of unknown type pass
 * through one function that finds a readable sentence, while plain messages go straight to the
 * toast service. Bulk replies are first reduced to two counts, which then choose the tone and the
 * wording. The dialog is the one path that waits for the user and touches the loading overlay.
 */
import { isRecord } from '@/core/values/shapes'
import { cutLength } from '@/core/values/format'
import { markTold } from '@/core/failures/told'
import { resetLoading } from './loading'
import { ask } from '@/core/dialogs/questions'
import type { Tone } from './toastRequest'
import { ToastService } from './toasts'

/** What screens tell people, apart from failed requests, which `errorHandler` shows. */
export const responses = { throwErr, showSuccess, showInfo, showWarning, showError, showBulkResults }

const unexpected = 'An unexpected error occurred.'

/** A warning that must be read: a dialog, which also clears the loading overlay. Resolves when it closes. */
export async function throwErr(value: unknown, title = 'An Error Occurred'): Promise<void> {
  // A reset drops the count to zero however many pieces of work hold the overlay. Those begun
  // through `whileLoading` notice it and don't release a later hold.
  resetLoading()
  // The default parameter covers only a missing title; a blank one such as ' ' gets the same words
  // here.
  await ask({
    title: title.trim() || 'An Error Occurred',
    text: readable(value),
    icon: 'warning',
    confirm: 'Close',
    cancel: false,
  })
}

export function showSuccess(message: string): string {
  return ToastService.success(message)
}

export function showInfo(message: string): string {
  return ToastService.info(message)
}

export function showWarning(message: string): string {
  return ToastService.warning(message)
}

export function showError(value: unknown): string {
  return ToastService.error(readable(value))
}

/** The window event of a summary's "open details". */
export const openBulkResults = 'responses:open-bulk-results'

/** Sums up a bulk operation; its link opens the list of what failed. */
export function showBulkResults(result: unknown, label?: string): void {
  const { succeeded, failed } = bulkCounts(result)
  const name = label?.trim() || 'Bulk edit'
  const inlineLink = { text: 'open details', event: openBulkResults }
  const recipes = (count: number) => (count === 1 ? 'recipe' : 'recipes')
  // An undefined title lets the toast service use its default for the tone. With `link` set, the
  // text must contain the words "open details", since the link is drawn on them.
  const tell = (tone: Tone, text: string, link = false) =>
    ToastService[tone](`${name}: ${text}`, undefined, link ? { inlineLink } : {})

  // Nothing processed must be tested first: with 0 and 0 the next branch would also match and
  // announce a success.
  if (succeeded + failed === 0) tell('info', 'no recipes processed.')
  else if (failed === 0) tell('success', `${succeeded} ${recipes(succeeded)} updated successfully.`)
  else if (succeeded === 0) tell('error', `All ${failed} ${recipes(failed)} failed (open details).`, true)
  else tell('warning', `${succeeded} succeeded, ${failed} failed (open details).`, true)
}

/** Services report bulk work in four shapes. */
function bulkCounts(result: unknown): { succeeded: number; failed: number } {
  if (!isRecord(result)) return { succeeded: 0, failed: 0 }
  if ('totalSucceeded' in result || 'totalFailed' in result) return counts(result.totalSucceeded, result.totalFailed)
  // A `failed` list belongs to this shape only when `succeeded` is absent; with both lists and
  // none of the other keys, the last return counts them.
  if ('deleted' in result || 'notFound' in result || ('failed' in result && !('succeeded' in result))) {
    // Here `deleted` is a number but the failures are lists: 2 deleted, one not found and an empty
    // `failed` give 2 and 1.
    return counts(result.deleted, lengthOf(result.notFound) + lengthOf(result.failed))
  }
  if ('deletedRecipes' in result) return counts(result.deletedRecipes, 0)
  return counts(lengthOf(result.succeeded), lengthOf(result.failed))
}

function counts(succeeded: unknown, failed: unknown) {
  // A missing or non-numeric count becomes NaN and then 0, and a negative one is raised to 0, so
  // the sum tested for "nothing processed" can't cancel out.
  const whole = (value: unknown) => Math.max(0, Number(value) || 0)
  return { succeeded: whole(succeeded), failed: whole(failed) }
}

const lengthOf = (value: unknown) => (Array.isArray(value) ? value.length : 0)

/** Extracts the message text from a string, an error or a reply. */
function readable(value: unknown): string {
  markTold(value)
  if (value === null || value === undefined) return unexpected
  if (value instanceof Error) return value.message || unexpected
  if (typeof value === 'string') return plain(value) || unexpected
  if (!isRecord(value)) return String(value)
  // The first truthy key wins, in this order: an empty `message` is passed over for a filled
  // `Error`. If the winner isn't text, later keys aren't tried and the whole value is shown as
  // JSON.
  const found = ['message', 'Message', 'error', 'Error', 'response_message', 'detail']
    .map((key) => value[key])
    .find(Boolean)
  if (typeof found === 'string' && found.trim()) return plain(found)
  try {
    return cutLength(JSON.stringify(value), 300)
  } catch {
    // Serializing throws on a circular structure or a BigInt, and telling about a failure must not
    // fail itself.
    return unexpected
  }
}

function plain(text: string): string {
  const isPage = /<!doctype html|<html|<head|<body|<script|<style/i.test(text)
  return isPage ? 'A service error page was returned. Please try again.' : text.trim()
}
