import { throwErr } from '@/core/messages/messages'
import type { SpecialRecord, SpecialType } from '@/store/stockWork/specials'

/** A special's header as its form holds it: day and time have a field each. */
export interface HeaderEntry {
  Name: string
  Type: SpecialType | null
  startDate: string
  startTime: string
  endDate: string
  endTime: string
}

type Header = Pick<SpecialRecord, 'Name' | 'Type' | 'StartDate' | 'EndDate'>

export function entryOf({ Name, Type, StartDate, EndDate }: Partial<Header> = {}): HeaderEntry {
  const [startDate = '', startTime = ''] = (StartDate ?? '').split(' ')
  const [endDate = '', endTime = ''] = (EndDate ?? '').split(' ')
  return { Name: Name ?? '', Type: Type ?? null, startDate, startTime, endDate, endTime }
}

/** Null, after saying so, while a field is empty. */
export function filledHeader({ Name, Type, startDate, startTime, endDate, endTime }: HeaderEntry): Header | null {
  if (Name && Type && startDate && startTime && endDate && endTime)
    return { StartDate: `${startDate} ${startTime}`, Type, EndDate: `${endDate} ${endTime}`, Name }
  void throwErr('Please fill all the fields')
  return null
}
