import { computed, reactive, ref } from 'vue'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { rateOf } from '@/store/finance/currencies'
import type { DebtorCurrency, DebtorRecord } from '@/store/sales/debtors'

/** The safes that take captured payments, and with them every amount of the payment screen, are in kwacha. */
export const paymentCurrency = 'Kwacha'

/** What a customer owes, in that currency. */
export function owedInKwacha({ Balance }: Pick<DebtorRecord, 'Balance'>, currency: DebtorCurrency): number {
  return roundAmount(toNumber(Balance) * rateOf(currency))
}

type Problems<Form> = { [Field in keyof Form]?: string | false }

export const blankCashOut = () => ({ cell: '', amount: null as number | null, otp: '', reason: '' })
export const blankLink = () => ({ amount: null as number | null, Service_Description: '', reason: '' })
export const blankCapture = () => ({ PayedAmount: null as number | null, Des: '', PaidFrom: null as string | null })

export const cashOutProblems = ({ cell, amount, otp, reason }: ReturnType<typeof blankCashOut>) => ({
  cell: !cell.trim() && 'Phone number is required',
  amount: amountProblem(amount),
  otp: !otp.trim() && 'OTP is required',
  reason: !reason.trim() && 'Reason is required',
})

export const linkProblems = ({ amount, Service_Description, reason }: ReturnType<typeof blankLink>) => ({
  amount: amountProblem(amount),
  Service_Description: !Service_Description.trim() && 'Service description is required',
  reason: !reason.trim() && 'Reason is required',
})

export const captureProblems = ({ PayedAmount, Des, PaidFrom }: ReturnType<typeof blankCapture>) => ({
  PayedAmount: amountProblem(PayedAmount) && 'Payment amount is required and must be greater than 0',
  PaidFrom: !PaidFrom && 'Payment method/account is required',
  Des: !Des.trim() && 'Payment description is required',
})

function amountProblem(amount: number | null) {
  if (amount === null) return 'Amount is required'
  return amount <= 0 && 'Amount must be greater than 0'
}

/** The entries of a form. From the first attempt to send it, `v-bind="form.problemAt('cell')"` marks a field until it is mended. */
export function usePaymentForm<Form extends object>(blank: () => Form, problemsOf: (form: Form) => Problems<Form>) {
  const entries = reactive(blank()) as Form
  const wasTried = ref(false)
  const used = ref(JSON.stringify(entries))

  /** What stands in the form has served its purpose, and can be left. */
  function settle(): void {
    used.value = JSON.stringify(entries)
    wasTried.value = false
  }
  return {
    entries,
    isChanged: computed(() => JSON.stringify(entries) !== used.value),
    settle,
    check(): boolean {
      wasTried.value = true
      return !Object.values(problemsOf(entries)).some(Boolean)
    },
    problemAt(field: keyof Form): { errorMessages?: string } {
      const problem = wasTried.value && problemsOf(entries)[field]
      return problem ? { errorMessages: problem } : {}
    },
    reset(): void {
      Object.assign(entries, blank())
      settle()
    },
  }
}
