import { actingUser, storeDB } from '@/core/storage/currentSession'
import { backOffice, post } from '@/core/requests/http'
import type { BookingName } from '@/core/requests/repeats'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import { refuseUnsendableText } from '@/core/requests/textCheck'
import type { Context } from '@/store/store'

/** The purchase of a fixed asset. */
export interface AssetRecord {
  description?: string
  serialNumber?: string
  dateOfPurchase?: string
  costPrice?: number
  /** Name of the asset account. */
  assetChart?: string
  /** Supplier code. */
  supID?: string
  /** Name of the safe or account that pays. */
  paidFrom?: string
  reason?: string
  exclAmout?: number | string
  inclAmount?: number | string
  invoiceNumber?: string
  hasVat?: boolean
  pc?: string
  user?: string
}

export const assetName = ({ supID, inclAmount, invoiceNumber, reason }: AssetRecord): BookingName => [
  'Fixed asset',
  supID,
  inclAmount,
  invoiceNumber,
  reason,
]

/** An account that purchases of one kind of asset are booked on. */
export interface AssetCategoryRow {
  chart_id: number | string
  chartName: string
  /** Name of the account's currency. */
  currency: string
  type: string
  user: string
  Archive?: boolean | number
}

interface State {
  chartType: string
}

export const assetsModule = defineModule({
  state: (): State => ({ chartType: 'Asset' }),

  actions: {
    async captureAssets({ state }: Context<State>, asset: AssetRecord): Promise<void> {
      refuseUnsendableText(asset, 'Invalid asset data - contains non-UTF-8 characters')
      const record = { ...asset, PC: await Storage.getPCName(), user: await actingUser(), type: state.chartType }
      const address = backOffice`assets/${await storeDB()}/create-record`
      await post(address, record, { books: assetName(asset) })
    },
  },
})
