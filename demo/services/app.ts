import type { Demo } from '../demo.ts'

/** Announcements, usage, updates: what the client itself asks for. */
export function appServices(_demo: Demo): void {}
