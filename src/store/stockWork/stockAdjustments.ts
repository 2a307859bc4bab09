import { actingUser, signature, storeDB } from '@/core/storage/currentSession'
import { toNumber } from '@/core/values/numbers'
import { backOffice, onlineSales, post } from '@/core/requests/http'
import { showSuccess, showWarning } from '@/core/messages/messages'
import { ask } from '@/core/dialogs/questions'
import { defineModule } from '@/store/registry'
import { goTo } from '@/core/navigation/router'
import { phrase } from '@/core/values/format'
import { describeCounted, type ItemCode, type StockItemRecord } from '@/store/catalogue/stockItem'
import type { Context } from '@/store/store'

const adjustmentTypes = { add: 0, remove: 1, setLevel: 2 } as const

export interface StockAdjustmentRequest {
  user: string
  pc: string
  plu: ItemCode
  reason: string
  /** How many to add or remove, or the new quantity on hand. */
  qty: number
  adjustmentType: (typeof adjustmentTypes)[keyof typeof adjustmentTypes]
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
      { dispatch, getters }: Context<object>,
      item: Pick<StockItemRecord, 'PLU' | 'Description' | 'QTY'>,
    ): Promise<void> {
      const description = describeCounted(item, () => getters.getStock)
      const { confirmed } = await ask({
        title: 'Adjust Qty',
        get text() {
          return description()
        },
        fields: [
          {
            name: 'adjustmentType',
            label: 'Adjustment Type',
            kind: 'radio',
            initial: adjustmentTypes.remove,
            options: [
              { title: 'Remove Stock(Damaged)', value: adjustmentTypes.remove },
              { title: 'Add Stock Qty(Miscount)', value: adjustmentTypes.add },
              { title: 'Set New Level', value: adjustmentTypes.setLevel },
            ],
          },
          {
            name: 'qty',
            label: 'Adjustment Qty',
            kind: 'number',
            step: 0.001,
            min: -Infinity,
            required: 'Please enter a valid Adjustment Quantity',
          },
          { name: 'reason', label: 'Reason', asTyped: true, required: 'Please enter a valid Reason' },
        ],
        confirm: 'Adjust Qty',
        // Stock that was sold before it was booked in stands below 0, and may be set to such a level.
        validate: ({ qty, adjustmentType }) =>
          qty < 0 && adjustmentType !== adjustmentTypes.setLevel ? 'Adjustment Qty: At least 0' : '',
        work: async ({ qty, reason, adjustmentType }) =>
          dispatch('processAdjustment', { ...(await signature()), plu: item.PLU, reason, qty, adjustmentType }),
      })
      if (confirmed)
        await ask({
          title: 'Done!',
          text: phrase`${item.Description} quantity has been adjusted successfully.`,
          icon: 'success',
          cancel: false,
        })
    },
    async processAdjustment(_: Context<object>, adjustment: StockAdjustmentRequest): Promise<void> {
      await post(onlineSales`stock/${await storeDB()}/adjustment`, adjustment)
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
      await post(backOffice`stockUtils/${await storeDB()}/newConvertion`, request)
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

/** Codes count as the same whatever their letter case. */
export const isSameCode = (one: ItemCode | undefined, other: ItemCode | undefined) =>
  plainCode(one) === plainCode(other)
const plainCode = (plu: ItemCode | undefined) =>
  String(plu ?? '')
    .trim()
    .toUpperCase()
