import type { Demo } from '../demo.ts'

/** What the frame and the dashboard ask for beyond the other areas. */
export function shellServices(_demo: Demo): void {}
