/** Only the words of a failure: a failed request carries its body and its keys, and those belong on no console. */
export const messageOf = (failure: unknown): string => (failure instanceof Error ? failure.message : String(failure))
