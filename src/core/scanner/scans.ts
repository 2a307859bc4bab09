import type { ObjectDirective } from 'vue'
import { topDialog } from '@/core/dialogs/topOverlay'
import { showWarning } from '@/core/messages/messages'
import { takeFocus } from '@/core/navigation/keyboardPlace'
import { enterCode } from './typedKeys'

/** Answers whether there is a field for what is typed next, such as the count. */
type TakeScan = (code: string, part: HTMLElement) => Promise<unknown>
export interface Taker {
  /** Without it the code goes into the part's field, followed by Enter. */
  take?: TakeScan
  /** Opens the dialog that takes it, for whoever scans without pressing the button first. */
  open?: () => unknown
  /** Whether it takes this one; always, unless it says so. */
  isOpen?: (hasFocus: boolean) => boolean
}

/**
 * The part of a screen or dialog that takes scanned codes, wherever the focus is. What is scanned or typed meanwhile waits
 * until it has placed the focus.
 *
 *     <SectionCard v-scans="findItem" title="Select Item">
 *     <v-text-field v-model="code" v-scans label="Stock Code" />
 */
export const vScans: ObjectDirective<HTMLElement, TakeScan | Taker | undefined> = {
  created: setTaker,
  updated: setTaker,
}
const takers = new WeakMap<HTMLElement, Taker>()

function setTaker(part: HTMLElement, { value = {} }: { value?: TakeScan | Taker }): void {
  part.dataset.scans = ''
  takers.set(part, typeof value === 'function' ? { take: value } : value)
}

/** Answers whether the next code is for a dialog that had to be opened first. */
export function openDialogForScan(): boolean {
  const part = takingPart()
  const open = part && takers.get(part)!.open
  open?.()
  return Boolean(open)
}

/** Without such a part a code goes into the field that has the focus, if that takes codes. It never presses a button. */
export async function takeScan(code: string): Promise<unknown> {
  const focused = document.activeElement as HTMLElement
  const part = takingPart()
  const field = part ? part.querySelector('input') : focused
  const take = part && takers.get(part)!.take
  if (take) return handTo(() => take(code, part), focused)
  if (field && (part || (isOnTop(field) && takesCodes(field))) && enterCode(field as HTMLInputElement, code))
    return true

  if (isAmount(focused)) focused.blur()
  const name = focused.matches('[type=password]') ? 'The scanned code' : code
  const advice = topDialog() ? 'Finish with this window' : 'Press into the field that it is meant for'
  showWarning(`${name} was not taken. ${advice}, then scan it again.`)
  return false
}

/** Several may take an item: first whatever has the focus, then from the top. */
function takingPart(): HTMLElement | undefined {
  const focused = document.activeElement
  const parts = [...document.querySelectorAll<HTMLElement>('[data-scans]')].filter(isOnTop)
  const inOrder = [...parts.filter((part) => part.contains(focused)), ...parts]
  return inOrder.find((one) => takers.get(one)!.isOpen?.(one.contains(focused)) ?? true)
}

const isOnTop = (element: Element) =>
  dialogOf(element) === topDialog() && element.getClientRects().length > 0 && !element.matches(':disabled')

async function handTo(take: () => Promise<unknown>, focused: HTMLElement): Promise<unknown> {
  // What was typed there counts, as whenever a field is left.
  if (focused.matches('input, textarea')) focused.blur()
  const answer = await take()
  await whenDrawn()
  if (document.activeElement === document.body && (answer || !isAmount(focused))) takeFocus(focused)
  return answer
}

/** The count that follows a code which isn't taken is meant for its item. It would be added to that of the item before. */
const isAmount = (field: HTMLElement) => field.matches('[inputmode=decimal]')

/** Whatever an answer has set off on the screen is done by then, and the focus is in its place. */
export const whenDrawn = () => new Promise((resolve) => setTimeout(resolve))

const dialogOf = (element: Element) => element.closest<HTMLElement>('dialog, .v-dialog')

/** Searches, and fields marked with `data-code`. */
function takesCodes(field: HTMLElement): field is HTMLInputElement {
  return field instanceof HTMLInputElement && (field.type === 'search' || Boolean(field.closest('[data-code]')))
}
