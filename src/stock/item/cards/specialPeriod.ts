/*
 * Shows the days a special runs as one text, start first.
 */
import { displayDay } from '@/core/values/dates'
import type { SpecialRecord } from '@/store/stockWork/specials'

export const specialPeriod = ({ StartDate, EndDate }: SpecialRecord) =>
  `${displayDay(StartDate)} → ${displayDay(EndDate)}`
