/*
 * Holds two sets of columns for lists of specials, and the text that names a special's creator.
 */
import type { ListColumn } from '@/core/kit/list/listColumns'
import type { SpecialRecord } from '@/store/stockWork/specials'

/** What every list of specials begins with. */
export const specialColumns: ListColumn<SpecialRecord>[] = [
  { key: 'Name', label: 'Name', isName: true },
  { key: 'Type', label: 'Type', isChip: true, tone: () => 'info', card: { place: 'head' } },
  { key: 'StartDate', label: 'Start Date', format: 'day' },
  { key: 'EndDate', label: 'End Date', format: 'day' },
]

export const creationColumns: ListColumn<SpecialRecord>[] = [
  { key: 'User', label: 'Created By' },
  { key: 'Date', label: 'Created On', format: 'day' },
]

/**
 * User "admin" and PC "till2" give "admin@till2". An empty part is left out together with the @,
 * and two empty ones give an empty text.
 */
export const creatorOf = ({ User, PC }: SpecialRecord) => [User, PC].filter(Boolean).join('@')
