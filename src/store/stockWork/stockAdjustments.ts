import { actingUser, signature, storeDB } from '@/core/storage/currentSession'
import { isSameCode, plainCode } from '@/core/values/codes'
import { toNumber } from '@/core/values/numbers'
import { backOffice, onlineSales, post } from '@/core/requests/http'
import { showSuccess, showWarning } from '@/core/messages/messages'
import { defineModule } from '@/store/registry'
import { goTo } from '@/core/navigation/router'
import { phrase } from '@/core/values/format'
import type { Adjustment } from '@/store/catalogue/quantityQuestions'
import type { ItemCode, StockItemRecord } from '@/store/catalogue/stockItem'
import type { Context } from '@/store/store'

export interface StockAdjustmentRequest extends Adjustment {
  user: string
  pc: string
  plu: ItemCode
}

/** One item's stock becomes that of others: a carcass its cuts, a sack its packets. */
export interface StockConversion {
  fromPlu?: ItemCode
  fromQty?: number | string
  /** The produced items take their cost from what was used up, unless told otherwise. */
  updateReceiverCost?: boolean
  receivers?: StockReceiver[]
  /** A single produced item may stand here instead. */
  PLU?: ItemCode
  toQty?: number | string
  /** The screen that converts goes on with its own work. */
  staysOpen?: boolean
}

interface StockReceiver {
  PLU?: ItemCode
  toQty?: number | string
}

/** Stock that was counted, damaged, or turned into other items. */
export const stockAdjustmentsModule = defineModule({
  state: () => ({}),

  actions: {
    /** Asks for the new quantity of an item and saves it. */
    async adjustStock(
      { dispatch }: Context<object>,
      item: Pick<StockItemRecord, 'PLU' | 'Description' | 'QTY'>,
    ): Promise<void> {
      const { askAdjustment } = await import('@/store/catalogue/quantityQuestions')
      const { confirmed } = await askAdjustment(
        item,
        () => dispatch('requireItem', item.PLU),
        async (adjustment) => dispatch('processAdjustment', { ...(await signature()), plu: item.PLU, ...adjustment }),
      )
      // No dialog: the next damaged item is scanned already.
      if (confirmed) showSuccess(phrase`${item.Description} quantity has been adjusted successfully.`)
    },
    async processAdjustment(_: Context<object>, adjustment: StockAdjustmentRequest): Promise<void> {
      await post(onlineSales`stock/${await storeDB()}/adjustment`, adjustment, {
        books: `Adjustment of ${adjustment.plu}`,
      })
    },

    async processConversion(_: Context<object>, conversion: StockConversion): Promise<void> {
      const { fromPlu = conversion.PLU, fromQty, updateReceiverCost } = conversion
      const receivers = receiversOf(conversion)
      if (fromPlu && receivers.some(({ PLU }) => isSameCode(PLU, fromPlu))) {
        const refusal = 'Produced item cannot be the same as deducting item'
        showWarning(refusal)
        return Promise.reject(new Error(refusal))
      }
      const request = {
        fromPlu,
        fromQty: toNumber(fromQty),
        user: await actingUser(),
        updateReceiverCost: updateReceiverCost !== false,
        receivers,
      }
      await post(backOffice`stockUtils/${await storeDB()}/newConvertion`, request, {
        books: `Conversion of ${fromPlu}`,
      })
      showSuccess('Stock Converted Successfully')
      if (!conversion.staysOpen) await goTo({ name: 'stock' })
    },
  },
})

/** Every rule that the conversion breaks, worded as an `issue` to be listed and as the `refusal` to send it. */
export function brokenConversionRules({ fromPlu, fromQty, receivers = [] }: StockConversion) {
  const source = plainCode(fromPlu)
  const codes = receivers.map(({ PLU }) => plainCode(PLU)).filter(Boolean)
  const rules: [isBroken: boolean, issue: string, refusal: string][] = [
    [!source, 'Select a deducting item.', 'Select Deducting Item'],
    [toNumber(fromQty) <= 0, 'Qty to deduct must be greater than 0.', 'Qty to deduct must be greater than 0'],
    [receivers.length === 0, 'Add at least one produced item line.', 'Add at least one Produced Item'],
    [codes.length < receivers.length, 'Select a produced item for every line.', 'Select all Produced Items'],
    [
      receivers.some(({ toQty }) => toNumber(toQty) <= 0),
      'Produced quantity must be greater than 0 on every line.',
      'All produced quantities must be greater than 0',
    ],
    [
      codes.includes(source),
      'Produced item cannot be the same as deducting item.',
      'Produced item cannot be the same as deducting item',
    ],
    [
      new Set(codes).size < codes.length,
      'Duplicate produced items are not allowed.',
      'Duplicate produced items are not allowed',
    ],
  ]
  return rules.filter(([isBroken]) => isBroken).map(([, issue, refusal]) => ({ issue, refusal }))
}

/** The first reason why a conversion can't go out as it was entered; nothing when it can. */
export function conversionProblem(conversion: StockConversion): string | undefined {
  return brokenConversionRules(conversion)[0]?.refusal
}

/** What is produced, without empty lines and quantities. */
function receiversOf({ receivers, PLU, toQty }: StockConversion) {
  const given: StockReceiver[] = receivers?.length ? receivers : [{ PLU, toQty }]
  return given
    .map((receiver) => ({ PLU: receiver.PLU, toQty: toNumber(receiver.toQty) }))
    .filter((receiver) => receiver.PLU && receiver.toQty > 0)
}
