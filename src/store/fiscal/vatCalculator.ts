import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

export interface VatQuestion {
  /** The amount. */
  a: number
  /** The amount holds VAT already. */
  incl: boolean
  TaxLabels: string | null | undefined
}

/** VAT by an item's tax label, for screens that turn a price with VAT into one without it and back. */
export const vatCalculator = defineModule({
  state: () => ({}),

  actions: {
    /** The VAT in the amount, or on top of it, not rounded. A label that nobody knows bears none. */
    async getVatAmount({ dispatch, getters }: Context<object>, { a, incl, TaxLabels }: VatQuestion): Promise<number> {
      await dispatch('requireTaxLabels')
      const label = getters.getZraCategoryByLabel(TaxLabels)
      if (!label) return 0
      const factor = 1 + label.TaxRate
      return incl ? a - a / factor : a * factor - a
    },
  },
})
