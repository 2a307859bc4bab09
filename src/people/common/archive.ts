import { isRefused, isSet } from '@/core/values/flags'

export const archiveTabs = ['active', 'archived'] as const
export type ArchiveTab = (typeof archiveTabs)[number]

/** Whoever the service marks as neither active nor archived is in no tab. */
export function byArchiveTab<Person extends { archived?: unknown }>(people: Person[]): Record<ArchiveTab, Person[]> {
  return {
    active: people.filter(({ archived }) => isRefused(archived)),
    archived: people.filter(({ archived }) => isSet(archived)),
  }
}

/** The entry "Admin" belongs to the maker's support: nobody changes or removes it. */
export const isEditable = ({ Username }: { Username?: string }) => Username !== 'Admin'
