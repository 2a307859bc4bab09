import { isMeant, type Doubt } from '@/core/dialogs/doubts'
import { throwErr } from '@/core/messages/messages'
import { toFormValue } from '@/core/values/dates'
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

/**
 * Null, after saying so, while a field is empty, and where the user looks at the dates again. A special that exists may end
 * in the past: that stops it.
 */
export async function filledHeader(entry: HeaderEntry, isNew = false): Promise<Header | null> {
  const { Name, Type, startDate, startTime, endDate, endTime } = entry
  if (!Name || !Type || !startDate || !startTime || !endDate || !endTime) {
    void throwErr('Please fill all the fields')
    return null
  }
  const [StartDate, EndDate] = [`${startDate} ${startTime}`, `${endDate} ${endTime}`]
  const now = toFormValue(new Date()).replace('T', ' ')
  const isOver = isNew && EndDate <= now && neverApplied('The special has ended already')
  const isReversed = EndDate <= StartDate && neverApplied('The special ends before it starts')
  return (await isMeant(isReversed || isOver || undefined)) ? { StartDate, Type, EndDate, Name } : null
}

/** Around New Year the wrong year is soon typed, and nobody would notice before the till charges the normal price. */
const neverApplied = (title: string): Doubt => ({
  title,
  text: 'No till would ever apply it.',
  confirm: 'Save All the Same',
  cancel: 'Back',
})
