import type { Demo } from '../demo.ts'

/** Account customers, invoices, quotes, credits and delivery notes. */
export function customersServices(_demo: Demo): void {}
