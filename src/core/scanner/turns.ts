import { watch } from 'vue'
import { topDialog } from '@/core/dialogs/topOverlay'
import { showWarning } from '@/core/messages/messages'
import { isHeld, whenFree } from '@/core/navigation/waiting/holding'
import { takeFocus } from '@/core/navigation/keyboardPlace'
import { router } from '@/core/navigation/router'
import { openDialogForScan, takeScan, whenDrawn } from './scans'
import { typeCharacters, typeKey } from './typedKeys'

/**
 * Whoever scans and counts doesn't wait for the service. What comes while a code is looked up waits here for its turn: the
 * count, whose field opens only with the answer, then Enter, then the next code. All of it is typed again in its order, unlike
 * what is typed while other work holds the client, of which only a text counts (`takeTyped` in `holding.ts`). Last comes the
 * press that books it all: see `whenLanded`.
 */
type Waiting = OfScreen & ({ key: KeyboardEvent } | { code: string } | { pressed: HTMLElement })
/** What was left behind on another screen holds nobody on this one. */
interface OfScreen {
  screen: string
}

const waiting: Waiting[] = []
/** What is being looked up, each with the dialog from which it began. */
const works: (OfScreen & { dialog: HTMLElement | null })[] = []
/** Tells the press that comes after all of this whether it may go on. */
let answerPress: ((mayGoOn: boolean) => void) | undefined
let isPassingOn = false
/** The screen on which the user has pressed into another field meanwhile, and types there. */
let typingElsewhere: string | undefined
const isTypingElsewhere = () => typingElsewhere === screenNow()

/**
 * Looks up a code, or checks an entry, while the user goes on typing and scanning. That comes after it, once the screen
 * shows what was found and has placed the focus. Work that answers nothing has no field for what was typed after it, which
 * is dropped and named; the next scan is not. A press that books waits for it, and stops where it answers nothing, unless it
 * `isSearch`: a name brings nothing to be booked.
 *
 *     const isFound = await queueTyping(() => lookUp.run(code))
 */
export async function queueTyping<Result>(work: () => Promise<Result>, { isSearch = false } = {}): Promise<Result> {
  const own = { screen: screenNow(), dialog: topDialog() }
  works.push(own)
  let result: Result | undefined
  try {
    return (result = await work())
  } finally {
    if (!result) forgetTyped(own.screen, isSearch)
    works.splice(works.indexOf(own), 1)
    void passOn()
  }
}

export function isTypingQueued(): boolean {
  const work = works.findLast(isHere)
  // The look-up may ask something on its way, which can be answered.
  const isWaiting = work ? work.dialog === topDialog() : waiting.some(isHere) || isPassingOn
  return isWaiting && !isTypingElsewhere()
}

export const isLookingUp = () => works.some(isHere)

/** Scans and counts that the screen doesn't show yet. */
export const isStillComing = () => isLookingUp() || waiting.some(isHere)

/**
 * For the press that books a document: resolves once everything that was scanned and typed before it has landed. False, with
 * a word, if some of it is not taken, or if the user goes on in another field or on another screen. `useAction` asks for it with
 * `afterTyping`.
 */
export async function whenLanded(): Promise<boolean> {
  // Whoever presses "Save" while "Finalize" waits has thought again.
  letPressGoOn(false)
  if (!isStillComing() && !isPassingOn) return true
  const pressed = { screen: screenNow() }
  const hasLanded = await new Promise<boolean>((resolve) => (answerPress = resolve))
  // The user may be asked by then whether to leave.
  if (hasLanded) await whenFree()
  return hasLanded && isHere(pressed)
}

function letPressGoOn(mayGoOn: boolean): void {
  answerPress?.(mayGoOn)
  answerPress = undefined
}

export function queueKey(key: KeyboardEvent): void {
  if (key.key === 'Backspace' && textOf(waiting.at(-1))) waiting.pop()
  else queue({ key, screen: screenNow() })
}

/** The keys of one code, of which some may wait here already. */
export function queueScan(keys: KeyboardEvent[]): void {
  const others = waiting.filter((one) => !('key' in one && keys.includes(one.key)))
  waiting.splice(0, waiting.length, ...others)
  queue({ code: keys.map(({ key }) => key).join(''), screen: screenNow() })
}

/**
 * The field that has the keyboard during the look-up takes what is typed after a press into it. What was typed before is still
 * for the item: without that, a Backspace in the search would leave 12 of 125.
 */
export function queuePress(pressed: HTMLElement): void {
  if (isTypingQueued() && textOf(waiting.at(-1))) queue({ pressed, screen: screenNow() })
}

export function typeElsewhere(): void {
  if (!isTypingQueued() && !isTypingElsewhere()) return
  forgetTyped()
  typingElsewhere = screenNow()
}

function queue(next: Waiting): void {
  waiting.push(next)
  void passOn()
}

async function passOn(): Promise<void> {
  if (isPassingOn) return
  isPassingOn = true
  while (!isLookingUp() && (waiting.length > 0 || answerPress)) {
    await whenReady()
    const next = waiting[0]
    if (next && 'code' in next && isHere(next) && openDialogForScan()) await whenReady()
    if (isLookingUp() || isHeld.value) continue
    if (waiting.length > 0) handOver(waiting.shift()!)
    else letPressGoOn(true)
  }
  isPassingOn = false
  if (!isLookingUp()) typingElsewhere = undefined
}

function handOver(next: Waiting): void {
  if ('code' in next && !isHere(next))
    showWarning(`${next.code} was scanned for the last screen, and is not taken here.`)
  else if ('code' in next) void queueTyping(() => takeScan(next.code))
  else if (!isHere(next)) return
  else if ('pressed' in next) enterPressed(next.pressed)
  else if (textOf(next)) typeCharacters([next.key, ...takeText()])
  else typeKey(next.key)
}

/** A figure lands as one: a press that came in between would cut it in two. */
function takeText(): KeyboardEvent[] {
  const end = waiting.findIndex((one) => !textOf(one))
  const text = waiting.splice(0, end < 0 ? waiting.length : end)
  return text.flatMap((one) => ('key' in one ? one.key : []))
}

const textOf = (one?: Waiting) => (one && 'key' in one && one.key.key.length === 1 ? one.key.key : '')

function enterPressed(field: HTMLElement): void {
  if (field.isConnected) takeFocus(field)
  else forgetTyped()
}

/** Up to the next scan. The press that comes last books nothing then. One message says both, since another would cover it. */
function forgetTyped(screen = screenNow(), isSearch = false): void {
  const own = waiting.filter((one) => one.screen === screen)
  const nextScan = own.findIndex((one) => 'code' in one)
  const typed = nextScan < 0 ? own : own.slice(0, nextScan)
  for (const one of typed) waiting.splice(waiting.indexOf(one), 1)
  const text = typed
    .map((one) => textOf(one) || ' ')
    .join('')
    .trim()
  const stopsPress = answerPress && screen === screenNow() && (text || !isSearch)
  const words = [
    text && `"${text}" was typed ahead, and is not taken.`,
    stopsPress && 'Nothing was sent. Please look at what became of your last entry, then press again.',
  ]
  if (stopsPress) letPressGoOn(false)
  if (words.some(Boolean)) showWarning(words.filter(Boolean).join(' '))
}

/** A write holds the client, and so does a dialog until it is there. */
async function whenReady(): Promise<void> {
  if (isHeld.value)
    await new Promise<void>((resolve) => {
      const stop = watch(isHeld, () => (stop(), resolve()), { flush: 'post' })
    })
  await whenDrawn()
}

const screenNow = () => router.currentRoute.value.path
const isHere = ({ screen }: OfScreen) => screen === screenNow()
