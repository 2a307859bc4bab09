import type { Demo } from '../demo.ts'

/** Stock between stores, store groups and head-office templates. */
export function transfersServices(_demo: Demo): void {}
