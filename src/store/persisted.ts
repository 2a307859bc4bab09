/**
 * A value that lives in a module's state and in the session: given, it is kept and taken; left out, the kept one comes
 * back. Both end after the commit, and the newest commit has the last word, however slow the device writes.
 */
export function persisted<Value>(keep: (value: Value) => Promise<unknown>, recall: () => Promise<Value | null>) {
  let last: Promise<unknown> = Promise.resolve()
  return (value: Value | null | undefined, take: (kept: Value | null) => void): void => {
    const isGiven = value !== null && value !== undefined
    const written = isGiven ? keep(value).catch((error) => console.error('The session could not be kept:', error)) : null
    last = last.then(async () => {
      await written
      take(isGiven ? value : await recall().catch(() => null))
    })
  }
}
