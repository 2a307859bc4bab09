/**
 * A value that lives in a module's state and in the session. Given, it is taken at once and kept for the next page load;
 * one that doesn't fit there still serves this page. Left out, the kept one comes back, unless a newer commit was faster.
 */
export function persisted<Value>(keep: (value: Value) => Promise<unknown>, recall: () => Promise<Value | null>) {
  let newest = 0
  let written: Promise<unknown> = Promise.resolve()
  return (value: Value | null | undefined, take: (kept: Value | null) => void): void => {
    const commit = (newest += 1)
    if (value !== null && value !== undefined) {
      written = keep(value).catch((error) => console.error('The session could not be kept:', error))
      take(value)
      return
    }
    void written
      .then(recall)
      .catch(() => null)
      .then((kept) => {
        if (commit === newest) take(kept)
      })
  }
}
