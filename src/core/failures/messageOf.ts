/**
 * A failure's message, for the console. The error itself must not be logged: it carries the request's body and keys.
 */
export const messageOf = (failure: unknown): string => (failure instanceof Error ? failure.message : String(failure))
