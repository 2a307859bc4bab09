import { isTypedOver } from '@/core/app/typeOver'
import { showWarning } from '@/core/messages/messages'
import { isHeld } from '@/core/navigation/waiting/holding'
import { isWaiting, keepWhileWaiting } from '@/core/navigation/waiting/keysMeanwhile'
import { followOnScreenKeyboard } from './onScreenKeyboard'
import { isTypingQueued, queueKey, queuePress, queueScan, typeElsewhere } from './turns'
import { isTextField, typeCharacters } from './typedKeys'

/**
 * A scanner is a keyboard that types a code and Enter into whatever has the focus. It is known by its speed, so that a code
 * never becomes a count or a price, and its Enter never presses a button. What a person types lands as the browser has it.
 * Only a character that follows the last one as quickly as a scanner's is held back, until it is known who types. What the
 * first one has changed in a text is taken back then. An amount would have counted its item by it, and a list dropped its
 * choice, so there the first one is held back too.
 *
 * `v-scans` says where a code goes, `queueTyping` what it waits for.
 *
 * This is the one place where the client listens to keys before the page does. So it also decides which of them have to wait:
 * behind the look-up of a code (`turns.ts`), where each key counts, or until other work has ended (`keepWhileWaiting`), after
 * which only a text does. A keyboard on the screen tells no keys: see `onScreenKeyboard.ts`.
 */
export function followScanner(): void {
  const first = { capture: true }
  window.addEventListener('keydown', followKey, first)
  // Whatever comes next finds in place what was typed before it, also the end of the page. A field is left by `blur` first.
  for (const other of ['paste', 'blur', 'compositionstart', 'pagehide'])
    window.addEventListener(other, typeUndecided, first)
  window.addEventListener('pointerdown', endRun, first)
  followOnScreenKeyboard()
  window.addEventListener('pointerdown', followPress, first)
}

/** Nobody types several characters that quickly, in milliseconds for each. Every scanner does. */
const quick = 30
const shortestCode = 4
/** A wireless scanner sends a code in parts, and its first character may come alone. */
const longestGap = 100
/** At the edge of its reach the parts lie further apart. Nobody takes up the scanner that soon after typing. */
const longestPause = 400

/** A password manager types as quickly, and a staff card may be scanned. */
const signInFields = ['username', 'current-password', 'one-time-code'].map((use) => `[autocomplete=${use}]`).join()

/** No text can be handed on to these. What a scanner types there is always taken back. */
const withoutText = 'select, [type=date], [type=time], [type=datetime-local]'

/** What may turn out to be a code. */
let run: KeyboardEvent[] = []
/** The part of it that is held back. */
let undecided: KeyboardEvent[] = []
/** The field in which the rest has landed, as it was before. */
let before: { field: HTMLInputElement; value: string; isIncomplete: boolean } | undefined
let timer = 0
let scannedAt = -Infinity

function followKey(event: KeyboardEvent): void {
  const { key, timeStamp, isTrusted } = event
  // A scanner writes a capital letter with Shift, as everybody does. Keys that were held back come by once more.
  if (!isTrusted || key === 'Shift' || key === 'CapsLock') return
  if (!followsRun(event)) endRun()

  if (isCharacter(event) && (key !== ' ' || run.length > 0)) return followCharacter(event)
  const isEnd = isPlain(event) && (key === 'Enter' || key === 'Tab')
  if (isEnd && isQuickRun()) {
    keepFromPage(event)
    scannedAt = timeStamp
    return takeCode()
  }
  endRun()
  // Some scanners end a code with two keys.
  if (isEnd && timeStamp - scannedAt <= quick) return keepFromPage(event)
  if (isTypingQueued() && isTyped(event)) {
    keepFromPage(event)
    if (!event.repeat) queueKey(event)
  } else if (isWaiting.value) keepWhileWaiting(event)
}

function followCharacter(event: KeyboardEvent): void {
  const field = document.activeElement
  if (field?.matches(signInFields)) return endRun()
  const last = run.at(-1)
  run.push(event)
  const isQuick = last && event.timeStamp - last.timeStamp <= quick
  const lands = field?.matches(withoutText) || (!isQuick && isPlainText(field))
  if (lands && !isTypingQueued() && !isHeld.value) {
    typeUndecided()
    return noteBefore(field)
  }
  keepFromPage(event)
  undecided.push(event)
  window.clearTimeout(timer)
  timer = window.setTimeout(typeUndecided, wouldCount(field) ? patience() : isQuickRun() ? longestGap : quick)
}

/**
 * Anywhere else one letter may drop what was chosen in a list, and a figure goes from a row into its field. So there the first
 * character is held back too.
 */
const isPlainText = (field: Element | null) =>
  Boolean(field && isTextField(field) && !field.matches('[role=combobox]') && !wouldCount(field))

/** A line is counted by the first character that is typed over its quantity, also when the old one is put back. */
const wouldCount = (field: Element | null) => Boolean(field?.matches('[inputmode=decimal]') && isTypedOver(field))

function noteBefore(field: Element | null): void {
  if (field?.matches('input, select, textarea') && !before) {
    const { value, validity } = field as HTMLInputElement
    before = { field: field as HTMLInputElement, value, isIncomplete: validity.badInput }
  }
}

const followsRun = ({ timeStamp }: KeyboardEvent) => run.length > 0 && timeStamp - run.at(-1)!.timeStamp <= patience()

/** How long the next character of a code may take. */
function patience(): number {
  const [last, beforeThat] = [run.at(-1), run.at(-2)]
  if (!last || !beforeThat) return longestGap
  return last.timeStamp - beforeThat.timeStamp <= quick ? longestPause : quick
}

function isQuickRun(): boolean {
  if (run.length < shortestCode) return false
  return run.at(-1)!.timeStamp - run[0]!.timeStamp <= quick * (run.length - 1)
}

/** The keys were a person's. */
function endRun(): void {
  typeUndecided()
  run = []
  before = undefined
}

function takeCode(): void {
  if (before) {
    before.field.value = before.value
    for (const type of ['input', 'change']) before.field.dispatchEvent(new Event(type, { bubbles: true }))
    // Half a date can't be put back, and its form would go on without one.
    if (before.isIncomplete) return refuseCode()
  }
  undecided = []
  queueScan(run)
  endRun()
}

function refuseCode(): void {
  showWarning(`${run.map(({ key }) => key).join('')} was not taken. Complete the date, then scan it again.`)
  undecided = []
  endRun()
}

function typeUndecided(event?: Event): void {
  window.clearTimeout(timer)
  const typed = undecided
  undecided = []
  // A field that is losing the focus no longer counts as having it.
  const left = event?.target instanceof HTMLElement ? event.target : undefined
  if (isTypingQueued()) return typed.forEach(queueKey)
  if (isHeld.value) return typed.forEach(keepWhileWaiting)
  if (typed.length > 0) noteBefore(left ?? document.activeElement)
  typeCharacters(typed, left)
}

function keepFromPage(event: Event): void {
  event.preventDefault()
  event.stopImmediatePropagation()
}

/** No shortcut, and no key of an on-screen keyboard, which tells nothing of what it types. */
const isPlain = ({ ctrlKey, altKey, metaKey, isComposing }: KeyboardEvent) =>
  !ctrlKey && !altKey && !metaKey && !isComposing
const isCharacter = (event: KeyboardEvent) => event.key.length === 1 && isPlain(event) && !event.repeat
const isTyped = (event: KeyboardEvent) =>
  isPlain(event) && (event.key.length === 1 || /^(Enter|Tab|Backspace|ArrowDown|ArrowUp)$/.test(event.key))

function followPress({ target }: Event): void {
  const field = target instanceof Element && target.closest('input, textarea, select, .v-field')
  const focused = document.activeElement as HTMLElement
  if (field && field.contains(focused)) queuePress(focused)
  else if (field) typeElsewhere()
}
