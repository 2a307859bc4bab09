import { computed, nextTick, proxyRefs, ref, watch } from 'vue'
import type { ListColumn } from '@/core/kit/list/listColumns'
import type { RowKey, Sorting } from '@/core/kit/list/listProps'
import { useLoad } from '@/core/kit/load'
import { takeFocus } from '@/core/navigation/keyboardPlace'
import { queueTyping } from '@/core/scanner/turns'
import { toNumber } from '@/core/values/numbers'
import { isEmpty } from '@/core/values/shapes'
import { worthOf } from '@/shared/currencies/worth'

/** A supplier or a customer in a list. */
export interface AccountRow {
  Balance?: number | string | null
  /** Of the account's own currency. */
  Symbol?: string
}

interface AccountSource<Row> {
  /** What stands in the filters above the list. */
  filter?: object
  /** `orderBy` is a column's key and a direction: "Name asc". */
  search: (orderBy: string) => Promise<Row[]>
  /** Key of the column that the list starts sorted by. */
  sortedBy: string
  /** What the service knows the account by. */
  idOf: (row: Row) => RowKey
  /** Reads the balances afresh, since those of a search may be stale. Without it they stay as they came. */
  balances?: (ids: RowKey[]) => Promise<{ id: RowKey; balance: number | null }[]>
}

export type Accounts<Row extends AccountRow> = ReturnType<typeof useAccounts<Row>>

/**
 * A list of accounts that the service searches and sorts, for `AccountList`. It loads when the screen opens;
 * `accounts.load.run()` searches again, and `accounts.check.run()` only reads the balances again.
 */
export function useAccounts<Row extends AccountRow>({ filter, search, sortedBy, idOf, balances }: AccountSource<Row>) {
  const sorted = ref<Sorting>({ key: sortedBy, descending: false })
  /** What the last search went by. */
  let searched = ''
  const load = useLoad(
    async () => {
      searched = JSON.stringify(filter)
      const { key, descending } = sorted.value
      const found = await search(`${key} ${descending ? 'desc' : 'asc'}`)
      return key === balanceColumn.key ? byWorth(found, descending) : found
    },
    [] as Row[],
    { criteria: () => filter },
  )
  const check = useLoad(readBalances, null, { immediate: false })

  const rows = computed(() => {
    // Balances that were read for an earlier search are older than those of this one.
    const checked = check.value?.rows === load.value ? check.value.byId : null
    return load.value.map((row) => {
      const Balance = checked?.get(String(idOf(row)))
      return isEmpty(Balance) ? row : { ...row, Balance }
    })
  })

  watch(
    () => load.value,
    () => check.run(),
  )

  async function readBalances(): Promise<{ rows: Row[]; byId: Map<string, number | null> } | null> {
    const found = load.value
    const ids = found.map(idOf).filter((id) => String(id ?? '') !== '')
    if (!balances || !ids.length) return null
    return { rows: found, byId: new Map((await balances(ids)).map(({ id, balance }) => [String(id), balance])) }
  }

  function sort(by: Sorting) {
    sorted.value = by
    return load.run()
  }

  /**
   * The down arrow leads from a filter into the list below it. Whoever hasn't pressed Enter yet, or didn't wait, would choose
   * from the accounts of another search.
   */
  async function enterList({ target }: Event) {
    const list = (target as HTMLElement).closest('.stack')
    const isListed = !load.isBusy && !load.failure && searched === JSON.stringify(filter)
    await queueTyping(async () => {
      if (!isListed && !(await load.run())) return false
      await nextTick()
      const first = list?.querySelector<HTMLElement>('[data-row]')
      takeFocus(first)
      return Boolean(first)
    })
  }

  return proxyRefs({ load, check, rows, sorted, sort, enterList })
}

/** The service goes by the bare figure, so that $ 700 would stand below K 1,000. */
function byWorth<Row extends AccountRow>(accounts: Row[], descending: boolean): Row[] {
  const worth = ({ Balance, Symbol }: Row) => worthOf(Balance, Symbol) * (descending ? -1 : 1)
  return accounts.toSorted((one, other) => worth(one) - worth(other))
}

export const balanceTone = (balance: unknown) => (toNumber(balance) > 0 ? 'warning' : 'good')

export const balanceColumn: ListColumn<AccountRow> = {
  key: 'Balance',
  label: 'Balance',
  format: 'money',
  symbol: ({ Symbol }) => Symbol,
  tone: ({ Balance }) => balanceTone(Balance),
  card: { place: 'head' },
}
