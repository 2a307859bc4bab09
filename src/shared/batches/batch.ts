import { shallowReactive } from 'vue'

export type EntryStatus = 'pending' | 'running' | 'success' | 'error'

/** One of many requests, and how it stands. */
export interface BatchEntry<Item, Result = unknown> {
  readonly item: Item
  status: EntryStatus
  result?: Result
  /** What the request failed with. */
  failure?: unknown
}

export interface BatchSummary<Item, Result = unknown> {
  succeeded: BatchEntry<Item, Result>[]
  failed: BatchEntry<Item, Result>[]
}

/**
 * Sends a request for each item, all at once, for a screen that shows the progress and sends single entries again. Each
 * batch has entries of its own, so the late answers of one never count in the next.
 */
export class Batch<Item, Result = unknown> {
  readonly entries: BatchEntry<Item, Result>[]
  private readonly send: (item: Item) => Promise<Result>
  private readonly onEnded: (summary: BatchSummary<Item, Result>) => void
  private readonly attempts: Promise<void>[] = []

  /** `onEnded` is called whenever nothing is left to wait for, so also after an entry was sent again. */
  constructor(
    items: readonly Item[],
    send: (item: Item) => Promise<Result>,
    onEnded: (summary: BatchSummary<Item, Result>) => void,
  ) {
    this.entries = items.map((item) => shallowReactive({ item, status: 'pending' }))
    this.send = send
    this.onEnded = onEnded
  }

  get completed(): number {
    return this.having('success').length + this.having('error').length
  }

  get percent(): number {
    return Math.round((this.completed / this.entries.length) * 100) || 0
  }

  having(status: EntryStatus): BatchEntry<Item, Result>[] {
    return this.entries.filter((entry) => entry.status === status)
  }

  start(): void {
    for (const entry of this.entries) void this.run(entry)
    this.sumUpIfEnded()
  }

  /** Nothing is under way any more, entries that were sent again included. */
  async ended(): Promise<void> {
    await Promise.all(this.attempts)
  }

  async run(entry: BatchEntry<Item, Result>): Promise<void> {
    if (entry.status === 'running') return
    const attempt = this.attempt(entry)
    this.attempts.push(attempt)
    await attempt
  }

  private async attempt(entry: BatchEntry<Item, Result>): Promise<void> {
    Object.assign(entry, { status: 'running', failure: undefined })
    try {
      Object.assign(entry, { result: await this.send(entry.item), status: 'success' })
    } catch (failure) {
      Object.assign(entry, { failure, status: 'error' })
    }
    this.sumUpIfEnded()
  }

  private sumUpIfEnded(): void {
    if (this.completed === this.entries.length)
      this.onEnded({ succeeded: this.having('success'), failed: this.having('error') })
  }
}
