/**
 * For commits of what survives a reload. A value is taken at once and kept in the background; without one, the kept
 * value comes back after the commit.
 */
export function keepOrRecall<Value>(
  value: Value | null | undefined,
  keep: (value: Value) => Promise<void>,
  recall: () => Promise<Value | null>,
  take: (value: Value | null) => void,
): void {
  if (value === null || value === undefined) {
    void recall().then(take)
    return
  }
  take(value)
  // What doesn't fit into the cache is asked for again after the next reload.
  keep(value).catch((error: unknown) => console.warn('Not kept for the next start:', error))
}
