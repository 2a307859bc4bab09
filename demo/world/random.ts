/** The same seed gives the same shop, figure by figure. */
export class Random {
  #state: number

  constructor(seed: number) {
    // Keeps the state a whole number from 0 to 2^32 - 1, whatever seed comes in.
    this.#state = seed >>> 0
  }

  /** From 0 up to, not including, 1. */
  next(): number {
    this.#state = (this.#state + 0x6d2b79f5) >>> 0
    let mixed = Math.imul(this.#state ^ (this.#state >>> 15), this.#state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }

  whole(from: number, to: number): number {
    // Both ends can come up: `whole(1, 3)` with a draw of 0.99 gives 1 + floor(2.97) = 3.
    return from + Math.floor(this.next() * (to - from + 1))
  }

  between(from: number, to: number, decimals = 2): number {
    // Rounding can reach `to` itself: `between(0, 1)` with a draw of 0.999 gives 1.
    return Number((from + this.next() * (to - from)).toFixed(decimals))
  }

  chance(share: number): boolean {
    return this.next() < share
  }

  pick<Item>(items: readonly Item[]): Item {
    return items[Math.floor(this.next() * items.length)]!
  }
}
