import { shallowRef, type Component } from 'vue'
import type { PermissionKey } from '@/store/session/permissionKeys'
import type { RouteName } from '@/core/navigation/destination'
import { keyOf, type Target } from '@/shared/access/targets'

export interface MenuEntry extends Target {
  label: string
  icon: string
  /** A second line under the label. */
  note?: string
  /** Permission whose absence puts a lock on it, where that isn't the one asked; false for none. */
  lock?: PermissionKey | false
  isShown?: () => boolean
  /** The entry opens a window of its own, beside which the menu stays. */
  staysOpen?: boolean
  /** Screens on which it is highlighted; the one it opens unless named. */
  activeOn?: RouteName[]
  isDanger?: boolean
  /** A dot with these words, while there are any. */
  news?: () => string
  /** What a press unfolds below it, instead of leading elsewhere. */
  panel?: Component
}

export interface MenuSection {
  title: string
  icon: string
  isShown?: () => boolean
  isOpenAtStart?: boolean
  /** Always there, whatever is searched. */
  isFixed?: boolean
  /** Entries by the heading they stand under; an empty heading draws none. */
  entries: Record<string, MenuEntry[]>
}

export const lockOf = (entry: MenuEntry) => entry.lock ?? keyOf(entry)

export const isActive = ({ to, activeOn }: MenuEntry, routeName: unknown) =>
  Boolean(routeName) && (activeOn ?? [to]).some((name) => name === routeName)

/** The sections with what a search text finds in them; without one, everything that is shown at all. */
export function findInMenu(sections: MenuSection[], text: string): MenuSection[] {
  return sections
    .filter(({ isShown }) => isShown?.() ?? true)
    .map((section) => (section.isFixed ? section : { ...section, entries: found(section.entries, text) }))
    .filter(({ entries }) => Object.keys(entries).length > 0)
}

function found(entries: MenuSection['entries'], text: string): MenuSection['entries'] {
  const groups = Object.entries(entries).map(([heading, list]) => [heading, findEntries(list, text)] as const)
  return Object.fromEntries(groups.filter(([, list]) => list.length > 0))
}

const otherNames = shallowRef<Record<string, string[]>>({})

/** The search finds entries by their labels alone until this has ended. */
export async function loadOtherNames(): Promise<void> {
  otherNames.value = (await import('./otherNames')).otherNames
}

export function findEntries(entries: MenuEntry[], text: string): MenuEntry[] {
  // Most labels name one of what people look for: "suppliers" means "Edit Supplier".
  const wanted = text
    .trim()
    .toLowerCase()
    .replace(/(\w{3})s$/, '$1')
  const fits = (name: string) => name.toLowerCase().includes(wanted)
  const meant = Object.entries(otherNames.value).flatMap(([name, labels]) => (fits(name) ? labels : []))
  return entries.filter(({ label, isShown }) => (isShown?.() ?? true) && (fits(label) || meant.includes(label)))
}
