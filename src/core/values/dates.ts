import {
  addDays,
  addHours,
  addWeeks,
  differenceInCalendarDays,
  isValid,
  lightFormat,
  parseISO,
  startOfMonth,
  startOfYear,
  subDays,
  subMilliseconds,
  subMonths,
} from 'date-fns'

/** A period of local days: `to` is the day after the last one. One that begins or ends within a day holds times too. */
export interface DateRange {
  from: string
  to: string
}

/** A date as some services send it. */
export interface ServerDateTime {
  date: { year: number; month: number; day: number }
  time: { hour: number; minute: number; second?: number }
}

// Patterns for `lightFormat`: the library's full `format` would add 5 KB to the sign-in page.
const dateText = 'yyyy-MM-dd'
const dateTimeText = 'yyyy-MM-dd HH:mm:ss'
const formValue = "yyyy-MM-dd'T'HH:mm"

/**
 * The usual date-time form. Lists parse thousands at once, and `new Date` is ten times faster than the date library.
 */
const usualText = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d$/
const dayNames = ['SUN', 'MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT']
const monthNames = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec']
const twoDigits = (number: number) => String(number).padStart(2, '0')

/** Reads what services and form fields write: with a blank or "T", with or without seconds or a time. A date alone is a local day. */
export function readDate(text: string | null | undefined): Date | null {
  if (!text) return null
  const iso = text.trim().replace(' ', 'T')
  const date = usualText.test(iso) ? new Date(iso) : parseISO(iso)
  return isValid(date) ? date : null
}

export const toDateText = (date: Date) => lightFormat(date, dateText)
export const toDateTimeText = (date: Date) => lightFormat(date, dateTimeText)
export const toFormValue = (date: Date) => lightFormat(date, formValue)
/** What a date-and-time field holds, as the services take it: "2026-03-05T14:07" gives "2026-03-05 14:07:00". */
export const withSeconds = (fieldValue: string) => `${fieldValue.replace('T', ' ')}:00`.slice(0, 19)

/** Today as "Today at 14:05", this year as "FRI 19 DEC, 09:05", earlier as "19/12/2025, 09:05". */
export function shortDisplay(date: Date): string {
  const now = new Date()
  const [day, month, year] = [date.getDate(), date.getMonth(), date.getFullYear()]
  const time = `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`
  if (year !== now.getFullYear()) return `${twoDigits(day)}/${twoDigits(month + 1)}/${year}, ${time}`
  if (month === now.getMonth() && day === now.getDate()) return `Today at ${time}`
  return `${dayNames[date.getDay()]} ${twoDigits(day)} ${monthNames[month]?.toUpperCase()}, ${time}`
}

/** A date in a list. One without a time gets no midnight; what can't be read as a date stays as it came. */
export function displayDate(text: string | null | undefined): string {
  if (text?.length === dateText.length) return displayDay(text)
  const date = readDate(text)
  return date ? shortDisplay(date) : (text ?? '')
}

/** A day without its time, such as "19 Dec 2026". */
export function displayDay(text: string | null | undefined): string {
  const date = readDate(text)
  return date ? `${date.getDate()} ${monthNames[date.getMonth()]} ${date.getFullYear()}` : (text ?? '')
}

export function isServerDateTime(value: unknown): value is ServerDateTime {
  const { date, time } = (value ?? {}) as Partial<ServerDateTime>
  return Boolean(date && time)
}

/** "2024-03-05 09:07:02"; an empty text when the date or the time is missing. */
export function serverDateTimeText(value: unknown): string {
  if (!isServerDateTime(value)) return ''
  const { date, time } = value
  const clock = [time.hour, time.minute, time.second ?? 0].map(twoDigits).join(':')
  return `${date.year}-${twoDigits(date.month)}-${twoDigits(date.day)} ${clock}`
}

/** The leading "yyyy-MM-dd" of a date-time text. */
export function extractDatePart(text: string): string {
  return /^\d{4}-\d{2}-\d{2}/.exec(text)?.[0] ?? text
}

const day = (offset: number) => toDateText(addDays(new Date(), offset))
const firstOfMonth = (monthsAgo: number) => toDateText(startOfMonth(subMonths(new Date(), monthsAgo)))

export const periods = {
  today: (): DateRange => ({ from: day(0), to: day(1) }),
  yesterday: (): DateRange => ({ from: day(-1), to: day(0) }),
  lastDays: (count: number): DateRange => ({ from: day(-count), to: day(1) }),
  thisMonth: (): DateRange => ({ from: firstOfMonth(0), to: day(1) }),
  previousMonth: (): DateRange => ({ from: firstOfMonth(1), to: firstOfMonth(0) }),
  thisYear: (): DateRange => ({ from: toDateText(startOfYear(new Date())), to: day(1) }),
  /** For what belongs to one document, whenever it was. */
  ever: (): DateRange => ({ from: '2000-01-01', to: day(1) }),
}

/** The last day of a period. */
export function lastDayOf({ to }: DateRange): Date | null {
  const end = readDate(to)
  return end && subMilliseconds(end, 1)
}

/** The days that a period touches, for what can't begin or end within one. */
export function wholeDays(range: DateRange): DateRange {
  const last = lastDayOf(range)
  return { from: extractDatePart(range.from), to: last ? toDateText(addDays(last, 1)) : range.to }
}

/** "Dec 1, 2026 - Dec 20, 2026", by the first and the last day; one day stands alone, and typed times are shown. */
export function periodText(range: DateRange, joint = ' - '): string {
  const [from, last] = [readDate(range.from), lastDayOf(range)]
  if (!from || !last) return ''
  const hasTimes = [range.from, range.to].some((end) => end.length > dateText.length)
  const ends = hasTimes ? [momentText(range.from), momentText(range.to)] : [monthDayYear(from), monthDayYear(last)]
  return [...new Set(ends)].join(joint)
}

const momentText = (text: string) => `${monthDayYear(readDate(text)!)} ${text.slice(11, 16)}`.trim()

const serverDateTime = ({ date, time }: ServerDateTime) =>
  new Date(date.year, date.month - 1, date.day, time.hour, time.minute)

export const dateTimeHelper = {
  shortenDisplay: (text: string | null | undefined) => (text ? shortDisplay(strict(text)) : `Invalid Date : ${text}`),
  shortJavaDateTimeObject: (value: ServerDateTime) => shortDisplay(serverDateTime(value)),
  getNow: () => day(0),
  getThisMoment: () => toFormValue(new Date()),
  getNowMinusDays: (days: number) => toDateText(subDays(new Date(), days)),
  getToday: periods.today,
  getYesterday: periods.yesterday,
  getLastWeek: () => periods.lastDays(7),
  getThisMonth: periods.thisMonth,
  getPreviousMonth: periods.previousMonth,
  getThisYear: periods.thisYear,
  getForNoOfDays: periods.lastDays,
  getDateDiff: (from: string, to: string) => differenceInCalendarDays(parseISO(to), parseISO(from)),
  isGreaterThanTwoMonths: (range: DateRange) => dateTimeHelper.getDateDiff(range.from, range.to) >= 60,
}

/**
 * Date helpers published on the window. Unlike in `dateTimeHelper`, `getNow` and `getYesterday` return date-time texts.
 */
export const dateTimeManager = {
  formatJavaDate: (value: ServerDateTime) => toDateText(serverDateTime(value)),
  formatJavaDateTime: (value: ServerDateTime | null | undefined) =>
    value ? toFormValue(serverDateTime(value)) : 'Invalid Date',
  addHoursToParsedDate: (text: string, hours: number | string) => toDateTimeText(addHours(strict(text), Number(hours))),
  shortenDisplay: displayDate,
  shortenStandardDisplay: (text: string | null | undefined) =>
    text ? shortDisplay(strict(text.replaceAll('T', ' '))) : null,
  getStartOfThisMonth: () => {
    const now = new Date()
    now.setDate(1)
    return toDateTimeText(now)
  },
  getNow: () => toDateTimeText(new Date()),
  getTomorrow: () => toDateTimeText(addDays(new Date(), 1)),
  getNext7Days: () => toDateTimeText(addDays(new Date(), 7)),
  getYesterday: () => toDateTimeText(subDays(new Date(), 1)),
  getTodayRange: periods.today,
  getYesterdayRange: periods.yesterday,
  getLastWeekRange: () => periods.lastDays(7),
  getLastMonthRange: periods.previousMonth,
  getThisMonthRange: periods.thisMonth,
  getThisYearRange: periods.thisYear,
  getNextTwoDaysForForm: () => toFormValue(addDays(new Date(), 2)),
  getNextWeekForForm: () => toFormValue(addWeeks(new Date(), 1)),
  timeAgo,
  hasDatePassed: (value: string | Date) => {
    const date = value instanceof Date ? value : readDate(value)
    return date !== null && Date.now() > date.getTime()
  },
}

/** "5 minutes ago", "in 2 days"; an empty text for what can't be read. */
export function timeAgo(value: string | Date | null | undefined): string {
  const date = value instanceof Date ? value : readDate(value)
  if (!date) return ''
  const seconds = (date.getTime() - Date.now()) / 1000
  const [unit, length] = timeUnits.find(([, size]) => Math.abs(seconds) >= size) ?? (['second', 1] as const)
  return new Intl.RelativeTimeFormat('en', { numeric: 'auto' }).format(Math.round(seconds / length), unit)
}

const timeUnits = [
  ['year', 31_536_000],
  ['month', 2_592_000],
  ['day', 86_400],
  ['hour', 3_600],
  ['minute', 60],
] as const

function strict(text: string): Date {
  const date = /^\d{4}-\d{2}-\d{2} \d{2}:\d{2}:\d{2}$/.test(text) ? readDate(text) : null
  if (!date) throw new RangeError(`"${text}" is not a date and time.`)
  return date
}

/** "Mar 7". The date library's `format` would bring 5 KB of words for this; the browser's own takes 20 ms for the first. */
export const monthAndDay = (date: Date) => `${monthNames[date.getMonth()]} ${date.getDate()}`

/** "Mar 7, 2025" */
const monthDayYear = (date: Date) => `${monthAndDay(date)}, ${date.getFullYear()}`
