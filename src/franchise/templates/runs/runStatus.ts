import type { Tone } from '@/core/kit/list/tones'

const tones: Partial<Record<string, Tone>> = {
  success: 'good',
  failed: 'bad',
  running: 'info',
  partial_success: 'warning',
}

/** The colour of a run's status, or of one store's within it. */
export const statusTone = ({ status }: { status?: string }): Tone => tones[status?.toLowerCase() ?? ''] ?? 'muted'
