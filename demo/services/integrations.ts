import type { Demo } from '../demo.ts'

/** Accounting adapters, posting reports and exports. */
export function integrationsServices(_demo: Demo): void {}
