import type { ExportColumn } from '@/core/kit/list/exports'
import type { ListColumn } from '@/core/kit/list/listColumns'
import { toNumber } from '@/core/values/numbers'
import type { CashupRecord, StoreCashupRecord } from '@/store/finance/cashups'

/** A store cash-up under the names of a till's, so that one list shows both. */
export function asCashup({ group_id, user, date, pc, ...figures }: StoreCashupRecord): Cashup {
  return { ...figures, CashupNum: group_id, User: user, Date: date, PC: pc }
}

/** That of a store may come without figures. */
export type Cashup = Omit<CashupRecord, 'CombinedDeclared' | 'CombinedDiff'> & Partial<CashupRecord>

export function cashupColumns(kind: 'Cashup' | 'Group', hasFigures?: () => boolean): ListColumn<Cashup>[] {
  // The figures of store cash-ups may be missing, and a sum wouldn't tell.
  const total = kind === 'Cashup'
  return [
    { key: 'CashupNum', label: `${kind} No.`, isName: true, text: ({ CashupNum }) => `${kind} No. : #${CashupNum}` },
    { key: 'Date', label: kind === 'Group' ? 'Finalized' : 'Date', format: 'date' },
    { key: 'User', label: 'User' },
    { key: 'PC', label: 'PC' },
    { key: 'Expected', label: 'Expected', format: 'money', value: expectedIn, total, when: hasFigures },
    { key: 'CombinedDeclared', label: 'Declared', format: 'money', total, when: hasFigures },
    {
      key: 'CombinedDiff',
      label: 'Difference',
      format: 'money',
      tone: ({ CombinedDiff }) => (toNumber(CombinedDiff) < 0 ? 'bad' : undefined),
      total,
      when: hasFigures,
    },
  ]
}

/** Not a number where the service didn't send both figures. */
const expectedIn = ({ CombinedDeclared, CombinedDiff }: Cashup) =>
  toNumber(CombinedDeclared, NaN) - toNumber(CombinedDiff, NaN)

const whoAndWhen: ExportColumn<Cashup>[] = [
  { key: 'Date', label: 'Date' },
  { key: 'User', label: 'User' },
  { key: 'PC', label: 'PC' },
]

export const pendingExport: ExportColumn<Cashup>[] = [
  { key: 'CashupNum', label: 'Cashup No.' },
  ...whoAndWhen,
  { key: 'CombinedDeclared', label: 'Declared' },
  { key: 'CombinedDiff', label: 'Difference' },
]

export const processedExport: ExportColumn<Cashup>[] = [{ key: 'CashupNum', label: 'Group No.' }, ...whoAndWhen]
