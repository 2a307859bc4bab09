import { watch } from 'vue'
import { topDialog } from '@/core/dialogs/topOverlay'
import { showWarning } from '@/core/messages/messages'
import { isHeld } from '@/core/navigation/waiting/holding'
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
type Waiting = { screen: string } & ({ key: KeyboardEvent } | { code: string } | { pressed: HTMLElement })

const waiting: Waiting[] = []
/** What is being looked up, each with the dialog from which it began. */
const works: { dialog: HTMLElement | null }[] = []
/** Tells the press that comes after all of this whether it may go on. */
let answerPress: ((mayGoOn: boolean) => void) | undefined
let isPassingOn = false
/** The user has pressed into another field meanwhile, and types there. */
let isTypingElsewhere = false

/**
 * Looks up a code, or checks an entry, while the user goes on typing and scanning. That comes after it, once the screen
 * shows what was found and has placed the focus. Work that answers nothing has no field for what was typed after it, which
 * is dropped and named; the next scan is not.
 *
 *     const isFound = await queueTyping(() => lookUp.run(code))
 */
export async function queueTyping<Result>(work: () => Promise<Result>): Promise<Result> {
  const own = { dialog: topDialog() }
  works.push(own)
  let result: Result | undefined
  try {
    return (result = await work())
  } finally {
    if (!result) forgetTyped()
    works.splice(works.indexOf(own), 1)
    void passOn()
  }
}

export function isTypingQueued(): boolean {
  const work = works.at(-1)
  // The look-up may ask something on its way, which can be answered.
  const isWaiting = work ? work.dialog === topDialog() : waiting.length > 0 || isPassingOn
  return isWaiting && !isTypingElsewhere
}

/** Scans and counts that the screen doesn't show yet. */
export const isStillComing = () => works.length > 0 || waiting.length > 0

/**
 * For the press that books a document: resolves once everything that was scanned and typed before it has landed. False, with
 * a word, if some of it is not taken, or if the user goes on in another field. `useAction` asks for it with `afterTyping`.
 */
export function whenLanded(): Promise<boolean> {
  // Whoever presses "Save" while "Finalize" waits has thought again.
  letPressGoOn(false)
  if (!isStillComing() && !isPassingOn) return Promise.resolve(true)
  return new Promise((resolve) => (answerPress = resolve))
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
  if (!isTypingQueued() && !isTypingElsewhere) return
  forgetTyped()
  isTypingElsewhere = true
}

function queue(next: Waiting): void {
  waiting.push(next)
  void passOn()
}

async function passOn(): Promise<void> {
  if (isPassingOn) return
  isPassingOn = true
  while (works.length === 0 && (waiting.length > 0 || answerPress)) {
    await whenReady()
    const next = waiting[0]
    if (next && 'code' in next && isHere(next) && openDialogForScan()) await whenReady()
    if (works.length > 0 || isHeld.value) continue
    if (waiting.length > 0) handOver(waiting.shift()!)
    else letPressGoOn(true)
  }
  isPassingOn = false
  if (works.length === 0) isTypingElsewhere = false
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
function forgetTyped(): void {
  const nextScan = waiting.findIndex((one) => 'code' in one)
  const typed = waiting.splice(0, nextScan < 0 ? waiting.length : nextScan)
  const text = typed
    .map((one) => textOf(one) || ' ')
    .join('')
    .trim()
  const words = [
    text && `"${text}" was typed ahead, and is not taken.`,
    answerPress && 'Nothing was sent. Please look at what became of your last entry, then press again.',
  ]
  letPressGoOn(false)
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
const isHere = ({ screen }: Waiting) => screen === screenNow()
