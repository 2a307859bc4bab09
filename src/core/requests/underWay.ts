import { ref } from 'vue'

/**
 * What the services haven't answered yet. No time limit ends a write, so whoever would leave one is asked first (see
 * `sendingGuard`). A write that was left all the same goes on in the background: nobody sends it a second time, what its
 * screen does next stays away from the screen that is open by then, and how it ended is told.
 */
interface Request {
  /** What makes a write the same as another one; a read has none. */
  identity?: string
  left?: LeftWork
}

/** The writes that one leaving left behind, and all that follows from their answers. */
export interface LeftWork {
  isTold: boolean
  failure?: unknown
  /** Another store or employee came since then, so nothing more may be sent for it. */
  isOver: boolean
  end: () => void
}

const underWay = new Set<Request>()
const awaited = ref(0)
/** After an `await` nothing tells for whom the code goes on. It waits for answers, so each of them says it anew. */
let current: LeftWork | undefined

/** A write is under way, and nobody has left it. */
export const isSending = () => awaited.value > 0
export const hasWrites = () => [...underWay].some(({ identity }) => identity)
/** What runs now goes on for a screen that was left: it may tell something, but neither ask nor lead anywhere. */
export const leftWork = () => current

export async function follow<Reply>(send: () => Promise<Reply>, identity?: string): Promise<Reply> {
  if (current?.isOver)
    throw (current.failure = new Error('The rest was not sent: the store or the employee has changed.'))
  if (identity && [...underWay].some((other) => other.left && other.identity === identity))
    throw new Error('This is still being sent. Please wait until you are told how that ended.')
  const request: Request = { identity, left: current }
  underWay.add(request)
  countAwaited()
  try {
    return await send()
  } catch (failure) {
    if (identity && request.left) request.left.failure = failure
    throw failure
  } finally {
    underWay.delete(request)
    countAwaited()
    goOnFor(request.left)
  }
}

/** The user goes on without the answers. Resolves once the last thing that follows from them has ended. */
export function leaveWrites(): Promise<LeftWork> {
  return new Promise((resolve) => {
    const left: LeftWork = { isTold: false, isOver: false, end: () => resolve(left) }
    for (const request of underWay) if (request.identity) request.left ??= left
    countAwaited()
  })
}

/** Another store or employee comes: the rest of what was left would be booked there, or in their name. */
export function endLeftWork(): void {
  for (const { left } of underWay) if (left) left.isOver = true
}

/** Code that waits for an answer goes on before any timer fires. */
function goOnFor(left: LeftWork | undefined): void {
  current = left
  if (!left) return
  setTimeout(() => {
    if (current === left) current = undefined
    if (![...underWay].some((request) => request.left === left)) left.end()
  })
}

function countAwaited(): void {
  awaited.value = [...underWay].filter(({ identity, left }) => identity && !left).length
}

/** Ids and times that are made anew for each sending don't make it another write. */
const madeAnew = /[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}|\d{4}-\d\d-\d\d[ T]\d\d:\d\d[\d:.]*Z?/g

export function identityOf(method: string, address: string, body: unknown): string {
  const text = body instanceof FormData ? [...body].map(partOf) : body
  return `${method} ${address} ${JSON.stringify(text)}`.replace(madeAnew, '')
}

const partOf = ([name, value]: [string, FormDataEntryValue]) =>
  value instanceof File ? [name, value.name, value.size, value.lastModified] : [name, value]
