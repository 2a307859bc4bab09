export const archiveTabs = ['active', 'archived'] as const
export type ArchiveTab = (typeof archiveTabs)[number]

/** Whoever the service marks as neither active nor archived is in no tab. */
export function byArchiveTab<Person extends { archived?: unknown }>(people: Person[]): Record<ArchiveTab, Person[]> {
  return {
    active: people.filter(({ archived }) => archived === false),
    archived: people.filter(({ archived }) => archived === true),
  }
}

/** The entry "Admin" belongs to the maker's support: nobody changes or removes it. */
export const isEditable = ({ Username }: { Username?: string }) => Username !== 'Admin'
