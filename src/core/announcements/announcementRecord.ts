import { readDate } from '@/core/values/dates'
import { readFlag } from '@/core/values/flags'
import { isEmpty } from '@/core/values/shapes'

/** A notice of the maker: news, a new feature, an offer or a warning. */
export interface AnnouncementRecord {
  id: string | number | null
  title: string
  message: string
  imageUrl: string | null
  /** A path of the client or an address, as `linkType` says. */
  link: string | null
  linkType: string
  ctaLabel: string | null
  /** "info", "feature", "promo" or "warning": how the strip looks. */
  type: string
  /** Lower comes first. */
  priority: number
  /** "banner", "modal" or "ticker". */
  displayType: string
  placement: string
  autoScroll: boolean
  /** "slow", "normal", "fast", or seconds for one pass. */
  scrollSpeed: string | number
  dismissible: boolean
  requiresAcknowledgement: boolean
  createdAt: string | null
  /** Audience and schedule are evaluated by the service; the client doesn't read them. */
  showOnce: boolean
  isGlobal: boolean
  targetApps: unknown[]
  targetBusinessTypes: unknown[]
  targetCustomerIds: unknown[]
  displayFrom: string | null
  expiresAt: string | null
  createdBy: string | null
  raw: Record<string, unknown>
}

const lowest = 999

/** Reads a record of the service, whose fields come as `display_type` or as `displayType`. */
export function normalizeAnnouncement(raw: Record<string, unknown>): AnnouncementRecord {
  const text = (otherwise: string, ...names: string[]) => firstPresent<string>(raw, ...names) ?? otherwise
  const textOrNull = (...names: string[]) => firstPresent<string>(raw, ...names)
  const flag = (otherwise: boolean, ...names: string[]) => readFlag(firstPresent(raw, ...names), otherwise)
  const list = (...names: string[]) => {
    const value = firstPresent(raw, ...names)
    return Array.isArray(value) ? value : []
  }

  const placement = word(raw.placement)
  const displayType =
    word(firstPresent(raw, 'display_type', 'displayType', 'style')) ||
    (placement.includes('modal') ? 'modal' : 'banner')
  return {
    id: (raw.id as AnnouncementRecord['id']) ?? null,
    title: text('', 'title'),
    message: text('', 'message'),
    imageUrl: textOrNull('image_url', 'imageUrl'),
    link: textOrNull('link', 'cta_url', 'ctaUrl'),
    linkType: word(text('external', 'link_type', 'linkType')),
    ctaLabel: textOrNull('cta_label', 'ctaLabel'),
    type: word(text('info', 'type')),
    priority: Number(raw.priority) || lowest,
    displayType,
    placement: placement || (displayType === 'modal' ? 'center' : 'top'),
    autoScroll: flag(displayType === 'ticker', 'auto_scroll', 'autoScroll'),
    scrollSpeed: text('normal', 'scroll_speed', 'scrollSpeed'),
    dismissible: flag(true, 'dismissible'),
    requiresAcknowledgement: flag(false, 'requires_acknowledgement', 'requiresAcknowledgement'),
    createdAt: textOrNull('created_at', 'createdAt'),
    showOnce: flag(false, 'show_once', 'showOnce'),
    isGlobal: flag(false, 'is_global', 'isGlobal'),
    targetApps: list('target_apps', 'targetApps'),
    targetBusinessTypes: list('target_business_types', 'targetBusinessTypes'),
    targetCustomerIds: list('target_customer_ids', 'targetCustomerIds'),
    displayFrom: textOrNull('display_from', 'displayFrom'),
    expiresAt: textOrNull('expires_at', 'expiresAt'),
    createdBy: textOrNull('created_by', 'createdBy'),
    raw,
  }
}

/** The most urgent first, among equals the newest. */
export function byPriority(a: AnnouncementRecord, b: AnnouncementRecord): number {
  const createdAt = ({ createdAt }: AnnouncementRecord) => readDate(createdAt)?.getTime() ?? 0
  return a.priority - b.priority || createdAt(b) - createdAt(a)
}

/** The value of the first of these fields that isn't empty. */
export function firstPresent<Value = unknown>(record: object | null | undefined, ...names: string[]): Value | null {
  const values = (record ?? {}) as Record<string, unknown>
  return (names.map((name) => values[name]).find((value) => !isEmpty(value)) ?? null) as Value | null
}

const word = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toLowerCase()
