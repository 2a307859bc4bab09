import type { Tone } from '@/core/kit/list/tones'
import type { Fact } from '@/core/kit/page/FactList.vue'
import { toNumber } from '@/core/values/numbers'

/** The counts are the server's own: they need not add up from the flags. */
export interface StoreHealthReport {
  redCount?: number
  yellowCount?: number
  flags?: StoreHealthFlag[]
}

export interface StoreHealthFlag {
  code?: string
  title?: string
  message?: string
  description?: string
  /** Free text. */
  severity?: string
  /** "RED" or "YELLOW". */
  level?: string
  count?: number | null
}

export interface FlagFilter {
  showsCritical: boolean
  showsWarnings: boolean
  search: string
}

const kinds = {
  critical: { words: ['critical', 'danger', 'red'], level: 'RED', tone: 'bad' },
  warning: { words: ['warning', 'yellow'], level: 'YELLOW', tone: 'warning' },
} satisfies Record<string, Kind>

interface Kind {
  words: string[]
  level: string
  tone: Tone
}

/** A flag of neither kind shows as long as one of the kinds does. */
export function visibleFlags(flags: StoreHealthFlag[], { showsCritical, showsWarnings, search }: FlagFilter) {
  if (!showsCritical && !showsWarnings) return []
  const word = search.trim().toLowerCase()
  return flags.filter(
    (flag) =>
      (showsCritical || !isOfKind(flag, kinds.critical)) &&
      (showsWarnings || !isOfKind(flag, kinds.warning)) &&
      [flag.code, flag.title, flag.message, flag.description].some((text) => lowered(text).includes(word)),
  )
}

/** For the colour it is enough that the severity holds one of the words. */
export function flagTone({ severity, level }: StoreHealthFlag): Tone | undefined {
  return Object.values(kinds).find(
    (kind) => level === kind.level || kind.words.some((word) => lowered(severity).includes(word)),
  )?.tone
}

export function healthChip({ redCount, yellowCount }: StoreHealthReport): { text: string; tone: Tone } {
  if (toNumber(redCount) > 0) return { text: `${redCount} critical`, tone: 'bad' }
  if (toNumber(yellowCount) > 0) return { text: `${yellowCount} warnings`, tone: 'warning' }
  return { text: 'Healthy', tone: 'good' }
}

/** `unwell` is the status of a store with anything to report. */
export function healthFacts(report: StoreHealthReport, unwell: string): Fact[] {
  const critical = toNumber(report.redCount)
  const warnings = toNumber(report.yellowCount)
  const isHealthy = critical + warnings === 0
  return [
    { label: 'Critical', value: critical, tone: critical ? 'bad' : '' },
    { label: 'Warnings', value: warnings, tone: warnings ? 'alert' : '' },
    { label: 'Status', value: isHealthy ? 'Healthy' : unwell, tone: isHealthy ? 'good' : 'alert' },
  ]
}

const lowered = (text: unknown) => String(text ?? '').toLowerCase()
const isOfKind = ({ severity, level }: StoreHealthFlag, kind: Kind) =>
  level === kind.level || kind.words.includes(lowered(severity))
