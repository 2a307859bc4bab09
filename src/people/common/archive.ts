import { isRefused, isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'

export const archiveTabs = ['active', 'archived'] as const
export type ArchiveTab = (typeof archiveTabs)[number]

/** Whoever the service marks as neither active nor archived is in no tab. */
export function byArchiveTab<Person extends { archived?: unknown }>(people: Person[]): Record<ArchiveTab, Person[]> {
  return {
    active: people.filter(({ archived }) => isRefused(archived)),
    archived: people.filter(({ archived }) => isSet(archived)),
  }
}

/** For the question before somebody is archived. */
export const untilUnarchived = (name: string | undefined) => phrase`${name}\n"Unarchive" brings this user back.`

/** The entry "Admin" belongs to the maker's support: nobody changes or removes it. */
export const isEditable = ({ Username }: { Username?: string }) => Username !== 'Admin'
