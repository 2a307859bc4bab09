import type { Doubt } from '@/core/dialogs/doubts'
import { overdraft } from '@/shared/safes/overdraw'
import type { SafeAccountRecord } from '@/store/finance/safes'
import { totalsOf, type JournalLine } from './journal'

/** A journal takes money out of a safe as a payment does, perhaps in several lines. `symbol` is that of its currency. */
export function overdrawnBy(
  lines: JournalLine[],
  accounts: readonly SafeAccountRecord[] = [],
  symbol: string,
): Doubt | undefined {
  for (const { ChartName } of accounts) {
    const taken = -totalsOf(lines.filter(({ account }) => account === ChartName)).balance
    const lack = taken > 0 ? overdraft(accounts, ChartName, { amount: taken, symbol, act: 'Move' }) : undefined
    if (lack) return lack
  }
  return undefined
}
