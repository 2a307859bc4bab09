import type { Demo } from '../demo.ts'

/** Store settings, reports, tickets, loyalty, cash-ups and floats. */
export function settingsServices(_demo: Demo): void {}
