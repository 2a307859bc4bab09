import type { Demo } from '../demo.ts'

/** Stock items, categories, specials, counts, adjustments and labels. */
export function stockServices(_demo: Demo): void {}
