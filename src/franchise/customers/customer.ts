/*
 * Joins `Name` and `Surname` with a space, skipping an empty one.
 */
import type { DebtorRecord } from '@/store/sales/debtors'

export const nameOf = ({ Name, Surname }: Pick<DebtorRecord, 'Name' | 'Surname'>) =>
  [Name, Surname].filter(Boolean).join(' ')
