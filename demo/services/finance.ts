import type { Demo } from '../demo.ts'

/** Safes, expenses, assets, currencies and payment methods. */
export function financeServices(_demo: Demo): void {}
