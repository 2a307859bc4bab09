import { quietly } from '@/core/failures/errorHandler'
import type { CurrencyRecord } from '@/core/storage/records'
import { isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { filled } from '@/shared/workspace/facts'
import type { DebtorCurrency, DebtorRecord } from '@/store/sales/debtors'
import { dispatch } from '@/store/store'

export const customerName = ({ Name, Surname }: Pick<DebtorRecord, 'Name' | 'Surname'>) =>
  `${filled(Name)} ${filled(Surname)}`.trim()

/** Without the store's currencies, a dollar account that only names its own would pass for one in the store's. */
export async function readDebtor(id: string): Promise<DebtorRecord> {
  const debtor = await dispatch('getDebtorByID', id)
  const { Name, Rate } = namedCurrency(debtor.Currency, []) ?? {}
  if (!Name || !toNumber(Rate)) await dispatch('requireCurrencies')
  return debtor
}

/** With the balance of today, where the service answers: the one in the record may be older. */
export async function readDebtorAndBalance(id: string): Promise<DebtorRecord> {
  const [debtor, verified] = await Promise.all([readDebtor(id), quietly(dispatch('getDebtorBalance', id))])
  return { ...debtor, Balance: verified ?? debtor.Balance }
}

/** The currency that the account's amounts are shown in. `listedSymbol` is the one that its row in the search had. */
export function currencyOfDebtor(
  debtor: Pick<DebtorRecord, 'Currency' | 'Symbol'>,
  currencies: CurrencyRecord[],
  base: CurrencyRecord,
  listedSymbol = '',
): DebtorCurrency {
  const named = namedCurrency(debtor.Currency, currencies)
  const symbol = filled(debtor.Symbol) || filled(listedSymbol)
  return completed(named ?? currencyWith(symbol, currencies) ?? base, currencies)
}

/**
 * What a record leaves out of its currency is the store's own. Without a rate its amounts can't be converted, and without
 * a name it would be paid into a safe of any currency.
 */
function completed(currency: DebtorCurrency, currencies: CurrencyRecord[]): DebtorCurrency {
  const listed = currencies.find(({ Symbol }) => Symbol === currency.Symbol)
  const Name = currency.Name || listed?.Name || currency.Symbol
  return { ...currency, Name, Rate: toNumber(currency.Rate) || listed?.Rate }
}

function currencyWith(symbol: string, currencies: CurrencyRecord[]): DebtorCurrency | undefined {
  return currencies.find((one) => one.Symbol === symbol) ?? (symbol ? { Symbol: symbol, Name: symbol } : undefined)
}

/** A record names its currency as a whole, by its id, by its name or by its symbol. */
function namedCurrency(given: DebtorRecord['Currency'], currencies: CurrencyRecord[]): DebtorCurrency | undefined {
  if (!given) return undefined
  if (typeof given === 'string') {
    const text = given.trim()
    const byName = currencies.find(({ Name }) => Name.toLowerCase() === text.toLowerCase())
    return byName ?? currencies.find(({ Symbol }) => Symbol === text)
  }
  if (typeof given === 'object' && given.Symbol) return given
  const id = typeof given === 'object' ? given.id : given
  return currencies.find((one) => String(one.id) === String(id))
}

/**
 * A currency that the store doesn't list goes back as it came: another one in its place would change what every amount
 * of the account means.
 */
function savedCurrency({ Currency, Symbol }: DebtorRecord, currencies: CurrencyRecord[]) {
  return namedCurrency(Currency, currencies) ?? (Currency || (currencyWith(filled(Symbol), currencies) ?? null))
}

/** The fields that an update sends, all of them. */
export function editableRecord(id: string, debtor: DebtorRecord, currencies: CurrencyRecord[]) {
  return {
    Id: id,
    Name: filled(debtor.Name),
    Surname: filled(debtor.Surname),
    isCash: isSet(debtor.isCash),
    vat: filled(debtor.vat),
    CellNumber: filled(debtor.CellNumber),
    Currency: savedCurrency(debtor, currencies),
    Adress1: filled(debtor.Adress1),
    Area: filled(debtor.Area),
    Email: filled(debtor.Email),
    DiscountType: debtor.DiscountType || 'Normal',
    DiscountAmount: debtor.DiscountAmount ?? 0,
    Archive: isSet(debtor.Archive),
    isFranchise: isSet(debtor.isFranchise),
    country: filled(debtor.country),
    note: filled(debtor.note),
    lpo: filled(debtor.lpo),
    CreditLimiit: debtor.CreditLimiit ?? 0,
    blocked: isSet(debtor.blocked),
  } satisfies DebtorRecord
}

/** An account in credit is as much a reason to look as one that owes. */
export function profileTone(balance: number) {
  if (balance === 0) return 'good'
  return balance < 0 ? 'bad' : 'alert'
}
