import { computed, ref, shallowReactive, watch } from 'vue'
import { readable } from '@/core/failures/classify'

/**
 * The client waits for what the user started. From the press until its work has ended, with every request and the screen
 * that it opens, nothing else can be pressed or typed into, and no other screen opens:
 *
 *     await hold(async () => {
 *       const customer = await dispatch('getDebtorByID', id)
 *       await goTo({ name: 'debtor-details', query: { id: customer.Id } })
 *     })
 *
 * `useAction`, the work of dialogs and every navigation do this by themselves. While a dialog that the work has opened
 * waits for an answer, the dialog can be used.
 */
export async function hold<Result>(work: () => Promise<Result> | Result): Promise<Result> {
  let giveUp!: () => void
  const givenUp = new Promise<never>((_, reject) => (giveUp = () => reject(stopped())))
  const end = begin({ isWork: true, isStopped: false, giveUp })
  if (!end.isInner()) void readUnread()
  try {
    return await Promise.race([work(), givenUp])
  } finally {
    if (!end.isInner()) await readAgainIfStale()
    end()
  }
}
/** With words of its own, so that it isn't taken for a slip in our code where nobody catches it. */
const stopped = (words = 'You stopped waiting, so nobody knows whether this was done.') => readable(new Error(words))

/**
 * For what may sleep inside work and is no request, such as a printer or code on its way. "Stop Waiting" ends it like a
 * lost connection, and when it wakes up, nothing comes of it: `await unlessStopped(printer.print(receipt))`
 */
export function unlessStopped<Answer>(answer: Promise<Answer>, words?: string): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const forget = untilCalledOff(() => reject(stopped(words)))
    void answer.then(resolve, reject).finally(forget)
  })
}

/**
 * What the screen shows from services may be stale: the answer of a write was lost, or somebody else was faster. It is read
 * again before anything can be pressed, or the next press would book a second time.
 */
export function markStale(): void {
  isStale = true
}

export async function readAgainIfStale(): Promise<void> {
  if (!isStale) return
  isStale = false
  await readAgain([...shownLoads])
}

/**
 * Whatever the open screen and its dialogs show from services, by what reads it again. Never fails: it answers false where
 * it could not be read.
 */
export const shownLoads = new Set<() => Promise<unknown>>()
let isStale = false

/**
 * What stayed stale, since the line that had lost an answer was still down. It is read as soon as the device is online again,
 * at the latest with the next press, which waits only for what its own work asks for.
 */
const unread = new WeakSet<() => Promise<unknown>>()
const readUnread = () => readAgain([...shownLoads].filter((read) => unread.has(read)))
window.addEventListener('online', readUnread)

async function readAgain(reads: (() => Promise<unknown>)[]): Promise<void> {
  await Promise.all(
    reads.map(async (read) => {
      unread.delete(read)
      if ((await read()) === false) unread.add(read)
    }),
  )
}

/** As `hold`, for work that begins in one place and ends in another. Answers how it ends, and whether the user gave it up. */
export function beginWork() {
  return begin({ isWork: true, isStopped: false })
}

/** A dialog waits for the user until the answered function is called. */
export function waitForUser() {
  return begin({ isWork: false, isStopped: false })
}

/**
 * The host asks the user something of its own, as with a file dialog or a share sheet. No service is slow meanwhile, and
 * nobody is kept waiting: `await whileHostAsks(Share.share(file))`
 */
export async function whileHostAsks<Answer>(answer: Promise<Answer>): Promise<Answer> {
  const end = begin({ isWork: false, isStopped: false })
  try {
    return await answer
  } finally {
    end()
  }
}

interface Step {
  /** Work keeps the user waiting; a dialog waits for the user. */
  isWork: boolean
  /** The user has stopped waiting for it. */
  isStopped: boolean
  /** Ends it like a lost connection, whatever it waits for. */
  giveUp?: () => void
}

/**
 * What is going on, in the order in which it began. The last step decides: work that runs holds everything below it, a
 * dialog on top of that work can be used.
 */
const steps = shallowReactive<Step[]>([])

export const isHeld = computed(() => steps.at(-1)?.isWork === true)
export const isFree = computed(() => steps.length === 0)

/** Someone would like to go on: the way out is offered before the usual time. */
export const isWayOutAsked = ref(false)

/** Resolves once nothing runs and no dialog is open, for what arrives from outside, such as a companion app's link. */
export async function whenFree(): Promise<void> {
  if (isFree.value) return
  await new Promise<void>((resolve) => {
    const stop = watch(isFree, () => (stop(), resolve()), { flush: 'sync' })
  })
}

/** Requests under way, each by what calls it off, and whether they began inside work that holds the client. */
const callsOff = new Map<() => void, boolean>()

export function untilCalledOff(callOff: () => void): () => void {
  callsOff.set(callOff, isHeld.value)
  return () => void callsOff.delete(callOff)
}

/**
 * "Stop Waiting": the requests under way end like a lost connection, and the work ends as it does then. Between two of them
 * it ends with its next write, which is refused. Whoever presses once more isn't kept by anything else either.
 */
export function stopWaiting(): void {
  const running = steps.slice(steps.findLastIndex(({ isWork }) => !isWork) + 1)
  if (callsOff.size === 0 && running.at(-1)?.isStopped) return giveUpLast(running)
  for (const step of running) step.isStopped = true
  // Nobody waits for the others, such as a long synchronisation, unless the work joined one of them.
  const awaited = [...callsOff].filter(([, isOfWork]) => isOfWork)
  for (const [callOff] of awaited.length > 0 ? awaited : [...callsOff]) {
    callsOff.delete(callOff)
    callOff()
  }
}

/** Work that others have begun ends as they hear of it. */
function giveUpLast(running: Step[]): void {
  const last = running.findLastIndex(({ giveUp }) => giveUp)
  running.slice(last + 1).forEach(remove)
  running[last]?.giveUp!()
}

/** The next part of a batch doesn't go out once the user has stopped waiting for it. */
export function refuseIfStopped(): void {
  if (steps.at(-1)?.isStopped) throw new Error('This was not sent, because you stopped waiting.')
}

/**
 * What was typed since the press. It is for the field that has the keyboard once the work has ended, or for that of the
 * dialog that it opens. Otherwise the end of "250", typed when the client is free again, would pass for 50.
 */
const typedWhileHeld: KeyboardEvent[] = []

export const keepTyped = (key: KeyboardEvent) => typedWhileHeld.push(key)

/** With Tab or Enter in it, it was meant for several fields, or for a button that nobody has seen: then it isn't one text. */
export function takeTyped(): { keys: KeyboardEvent[]; isOneText: boolean } {
  const keys = typedWhileHeld.splice(0)
  return { keys, isOneText: keys.every(({ key }) => key.length === 1) }
}

watch(isHeld, () => (isWayOutAsked.value = false), { flush: 'sync' })

function begin(step: Step) {
  steps.push(step)
  return Object.assign(() => remove(step), {
    isStopped: () => step.isStopped,
    /** Begun by other work, and not from a dialog. What lies on top doesn't count, such as a message about its failure. */
    isInner: () => steps[steps.indexOf(step) - 1]?.isWork === true,
  })
}

function remove(step: Step): void {
  const index = steps.indexOf(step)
  if (index >= 0) steps.splice(index, 1)
}
