/** Where the petty-cash service sends the money. */
export interface AccountType {
  value: string
  title: string
}

export const usualAccountTypes: AccountType[] = [
  { value: 'AIRTEL_DEPOSIT', title: 'Airtel Money' },
  { value: 'MTN_DEPOSIT', title: 'MTN Money' },
  { value: 'ZAMTEL_DEPOSIT', title: 'Zamtel Money' },
  { value: 'BANK_TRANSFER', title: 'Bank Transfer' },
  { value: 'CASH', title: 'Cash' },
]

/** The service lists codes. One that is new here stands as it is. */
export const accountTypesOf = (codes: string[]): AccountType[] =>
  codes.map((code) => usualAccountTypes.find(({ value }) => value === code) ?? { value: code, title: code })
