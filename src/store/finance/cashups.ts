import { addDays } from 'date-fns'
import { databaseHeader } from '@/core/values/base64'
import { requireSalesWriteUser, storeDB } from '@/core/storage/currentSession'
import { openFile } from '@/core/hosts/files'
import { analyticsDocuments, getFile, getList, onlineSales, post } from '@/core/requests/http'
import { givenNumber } from '@/core/requests/replies'
import { stillOpen } from '@/core/requests/stillOpen'
import { periods, readDate, toDateText, wholeDays } from '@/core/values/dates'
import { period } from '@/core/values/period'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import type { Context } from '@/store/store'

/** What one employee counted at one till. */
export interface CashupRecord {
  CashupNum: number
  Date: string
  User: string
  PC: string
  CombinedDeclared: number
  /** Declared minus expected. */
  CombinedDiff: number
}

/** Till cash-ups that a manager closed together. */
export interface StoreCashupRecord {
  group_id: number
  user: string
  date: string
  pc: string
}

export interface CashupFilter {
  user?: string | null
}

/** The tills of an evening are finalized the next morning, or after a weekend. */
export const daysToFinalize = 7

/** Cash-ups of the tills, and of the store as a whole. */
export const cashupsModule = defineModule({
  state: () => ({}),

  actions: {
    async searchCashups(_: Context<object>, filter: CashupFilter): Promise<CashupRecord[]> {
      return getList(onlineSales`cashup/${await storeDB()}/search`, { query: { ...filter, ...period.range } })
    },
    /** Known by the day on which they were finalized, so those of the days after the period are found too. */
    async searchStoreCashups(_: Context<object>, filter: CashupFilter): Promise<StoreCashupRecord[]> {
      const { from, to } = wholeDays(period.range)
      const until = toDateText(addDays(readDate(to)!, daysToFinalize))
      return getList(onlineSales`cashup/${await storeDB()}/searchStoreCashups`, {
        query: { ...filter, from, to: until },
      })
    },
    /** Returns the number of the new store cash-up, 0 where the service names none. */
    async finalizeCashups(_: Context<object>, cashupNumbers: number[]): Promise<number | string> {
      const user = requireSalesWriteUser(
        await Storage.getCurrentUser(),
        'cashups-module.finalizeCashups.performStoreCashup',
      )
      const database = await storeDB()
      // Of any day: the period may have been changed since they were ticked.
      const waiting = getList<CashupRecord>(onlineSales`cashup/${database}/search`, { query: { ...periods.ever() } })
      await stillOpen(waiting, (pending) => {
        const gone = cashupNumbers.filter(
          (number) => !pending.some(({ CashupNum }) => String(CashupNum) === String(number)),
        )
        return gone.length > 0 && `Finalized by somebody else meanwhile: cash-up ${gone.join(', ')}.`
      })
      const address = onlineSales`cashup/${database}/performStoreCashup`
      return givenNumber(await post(address, { cashupNumbers, pc: await Storage.getPCName(), user }))
    },
    async printStoreCashup(_: Context<object>, number: number | string): Promise<void> {
      const headers = databaseHeader(await storeDB())
      const address = analyticsDocuments`cash-up/export/pdf-report/store-tender-cash-up/${number}`
      const report = await getFile(address, { headers })
      await openFile(report, `cashup-report-${number}.pdf`, { saveDirect: true })
    },
  },
})
