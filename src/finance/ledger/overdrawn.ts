import type { Doubt } from '@/core/dialogs/doubts'
import { overdraft } from '@/shared/safes/overdraw'
import { readAccounts } from '@/shared/safes/payingAccounts'
import { totalsOf, type JournalLine } from './journal'

/** A journal takes money out of a safe as a payment does, perhaps in several lines. `symbol` is that of its currency. */
export async function overdrawnBy(lines: JournalLine[], symbol: string): Promise<Doubt | undefined> {
  const accounts = await readAccounts()
  for (const { ChartName } of accounts ?? []) {
    const taken = -totalsOf(lines.filter(({ account }) => account === ChartName)).balance
    const lack = taken > 0 ? overdraft(accounts, ChartName, { amount: taken, symbol, act: 'Move' }) : undefined
    if (lack) return lack
  }
  return undefined
}
