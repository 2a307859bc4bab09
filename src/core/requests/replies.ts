import { toNumber } from '@/core/values/numbers'
import { isEmpty, isRecord } from '@/core/values/shapes'

/** Code of the failure for a reply with `success` false. */
export const refusedCode = 'ERR_REFUSED'
/** Code of the failure for a reply that can't be what was asked for, such as the page of a proxy. */
export const unusableCode = 'ERR_UNUSABLE_REPLY'

export interface Expectation {
  /**
   * Anything else fails. `getList`, `getRecord` and `postForList` set it. A number may arrive as text. Where a document was
   * asked for, a record says why there is none.
   */
  expect?: 'list' | 'record' | 'listOrRecord' | 'number' | 'document'
  /** An empty reply passes as well, and an empty record in place of a list. */
  orEmpty?: boolean
  /** A field that the expected record can't be without. */
  having?: string
  /** The caller reads `success` itself: a reply with `success` false is handed over instead of failing. */
  ownSuccess?: boolean
}

export interface ReplyFault {
  code: typeof refusedCode | typeof unusableCode
  message: string
}

/** What is wrong with a reply that came with a good status, if anything. */
export function faultOf(reply: unknown, expectation: Expectation): ReplyFault | null {
  if (isPage(reply)) return unusable('A web page came back instead of the answer of the service.')
  if (isRefusal(reply) || (expectation.expect === 'document' && isRecord(reply)))
    return expectation.ownSuccess ? null : { code: refusedCode, message: reasonOf(reply) }
  const isUsable = !isCutOff(reply) && fits(reply, expectation)
  return isUsable ? null : unusable('The service sent an answer that could not be read.')
}

/**
 * The number that a service gave to what it has booked: as it is, as text, or in the usual envelope. 0 where it names none,
 * or answers with a word. That is no failure: only what needs the number is left out, with a word about it.
 */
export function givenNumber(reply: unknown): number | string {
  const given = isRecord(reply) ? reply.data : reply
  const isNumber = ['number', 'string'].includes(typeof given) && /^\S*[1-9]\S*$/.test(String(given))
  return isNumber ? (given as number | string) : 0
}

export const isNothing = (reply: unknown) => isEmpty(reply) || (isRecord(reply) && Object.keys(reply).length === 0)

const unusable = (message: string): ReplyFault => ({ code: unusableCode, message })

function isPage(reply: unknown): boolean {
  return typeof reply === 'string' && /^\s*<(!doctype html|!--|(html|head|body|meta|script|title|h1)\b)/i.test(reply)
}

/** The HTTP client hands over as text what it can't parse. */
function isCutOff(reply: unknown): boolean {
  if (typeof reply !== 'string' || !/^\s*(\{\s*"|\[\s*[{"])/.test(reply)) return false
  try {
    JSON.parse(reply)
    return false
  } catch {
    return true
  }
}

/** Not 0: where `success` is a number, it counts the rows that went through. */
function isRefusal(reply: unknown): reply is Record<string, unknown> {
  return isRecord(reply) && String(reply.success) === 'false'
}

function reasonOf({ message, Message, error }: Record<string, unknown>): string {
  const reason = [message, Message, error].find((text) => typeof text === 'string' && text.trim())
  return String(reason ?? 'The service refused the request without giving a reason.').trim()
}

function fits(reply: unknown, { expect, orEmpty, having }: Expectation): boolean {
  if (!expect) return true
  if (expect === 'document') return reply !== ''
  if (isEmpty(reply)) return orEmpty === true
  if (expect !== 'number' && orEmpty && isNothing(reply)) return true
  if (expect === 'list') return Array.isArray(reply)
  if (expect === 'listOrRecord') return typeof reply === 'object'
  if (expect === 'record') return isRecord(reply) && (!having || !isEmpty(reply[having]))
  return ['number', 'string'].includes(typeof reply) && Number.isFinite(toNumber(reply, NaN))
}
