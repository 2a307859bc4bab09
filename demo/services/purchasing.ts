import type { Demo } from '../demo.ts'

/** Goods received, purchase orders, suppliers and their attachments. */
export function purchasingServices(_demo: Demo): void {}
