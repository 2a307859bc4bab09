import { computed, reactive } from 'vue'
import { openDialog } from '@/core/dialogs/dialogs'
import { tellInPlace, nullIfNotFound, orFailureNotice, quietly } from '@/core/failures/errorHandler'
import { useLoad, type Load } from '@/core/kit/load'
import { showError, showWarning } from '@/core/messages/messages'
import { isSet } from '@/core/values/flags'
import type { PettyCashLinkStatus } from '@/store/finance/trellan'
import { dispatch, getters } from '@/store/store'
import { employeeAtStore } from './requests'

/**
 * What a screen that pays must know of the petty-cash service, read when it opens. Until then, and after a failure,
 * which is told, nobody counts as linked. A screen that takes money in says `toReceive`: it needs no account types.
 *
 *     const pettyCash = usePettyCash()
 *     <v-btn v-if="pettyCash.hasAccount">
 */
export function usePettyCash({ toReceive = false } = {}) {
  const setUp: Load<PettyCash> = useLoad(() => loadPettyCash(toReceive, setUp.value.isLinked), {
    isLinked: false,
    accountTypes: [],
  })
  return reactive({
    /** The store has an account with the service. */
    hasAccount: computed(() => isSet(getters.getStoreDetailss?.hasAccount)),
    /** The employee was linked when this was last read. */
    isLinked: computed(() => setUp.value.isLinked),
    /** The kinds of account that a payment can go to. */
    accountTypes: computed(() => setUp.value.accountTypes),
    isBusy: computed(() => setUp.isBusy),
    reload: setUp.run,
  })
}

interface PettyCash {
  isLinked: boolean
  accountTypes: string[]
}

/** Afterwards the data store holds the branch and the link. Never fails. */
async function loadPettyCash(toReceive: boolean, wasLinked: boolean): Promise<PettyCash> {
  if (!getters.getCurrentStore?.CustomerID) return { isLinked: false, accountTypes: [] }
  const [isLinked, accountTypes] = await Promise.all([readIsLinked(wasLinked), readAccountTypes(toReceive)])
  return { isLinked, accountTypes }
}

/**
 * For a screen that needs the rest only for a linked employee. After a failure, which is told, nobody counts as linked.
 * Whoever was linked stays so for as long as the screen is open: a later check that finds no connection must not take away
 * the form that is being filled in, nor lead a payment past its approval. `confirmLink` finds a link that has lapsed.
 */
export async function readIsLinked(wasLinked: boolean): Promise<boolean> {
  return wasLinked || isActive(await orFailureNotice(findLink()))
}

/** "unknown": the service didn't say whether the employee needs approval. */
export type PaymentPath = 'direct' | 'pettyCash' | 'unknown'

/** For payments where the employee has no choice: a linked one's go for approval. Asks for no login, and never fails. */
export async function paymentPath(): Promise<PaymentPath> {
  return (await quietly(readPaymentPath())) ?? 'unknown'
}

async function readPaymentPath(): Promise<PaymentPath> {
  const link = await findLink()
  return isActive(link) && (await findBranch())?.id ? 'pettyCash' : 'direct'
}

/**
 * - "linked": go on through petty cash
 * - "unchecked": the service can't say, and the user knows; go on without petty cash
 * - "stopped": the login was left, or the employee was told that they lack the right
 */
export type LinkOutcome = 'linked' | 'unchecked' | 'stopped'

/**
 * Checks the employee's link at the moment of paying, and renews a lapsed one by login and one-time code. A payment that
 * goes out as an expense request also needs the right to make one, so a renewed link is read once more; otherwise an
 * accepted code is enough. `isRequired` asks for the login also where the service doesn't confirm the status. `confirm`
 * words the button of both dialogs.
 *
 *     const link = await confirmLink({ toRequestExpense: true })
 *     if (link === 'stopped') return
 */
export async function confirmLink({
  toRequestExpense = false,
  isRequired = false,
  confirm = '',
} = {}): Promise<LinkOutcome> {
  let link = await checkLink(isRequired)
  while (link && !isActive(link)) {
    if (!(await logIn(confirm))) return 'stopped'
    if (!toRequestExpense) return 'linked'
    link = await checkLink(isRequired)
  }
  if (!link) return 'unchecked'
  if (!toRequestExpense || isSet(link.permissions?.can_create_expense_request)) return 'linked'
  showError('You do not have permission to create expense requests.')
  return 'stopped'
}

async function checkLink(isRequired: boolean): Promise<PettyCashLinkStatus | null> {
  try {
    const link = await readLink()
    if (isSet(link.success) || isRequired) return link
    showWarning('Could not verify account status. Proceeding to payment screen.')
  } catch (error) {
    console.warn('The petty-cash link could not be checked:', tellInPlace(error))
    showError('An error occurred. Proceeding to payment screen.')
  }
  return null
}

async function logIn(confirm: string): Promise<boolean> {
  const username = await openDialog(() => import('./LoginDialog.vue'), { confirm: confirm || 'Login' })
  return Boolean(
    username && (await openDialog(() => import('./CodeDialog.vue'), { username, confirm: confirm || 'Verify' })),
  )
}

async function readLink(): Promise<PettyCashLinkStatus> {
  const { storeUserId, storeDB } = await employeeAtStore()
  return dispatch('fetchpettycashinfo', { Username: storeUserId, StoreDB: storeDB })
}

/** A store or an employee that the service doesn't know simply doesn't use it. */
const findLink = () => readLink().catch(nullIfNotFound)
const findBranch = () => dispatch('fetchStoreDetails').catch(nullIfNotFound)

/** A branch that is known from before will do. Without one the store seems to have no account, so the failure is told. */
async function readAccountTypes(toReceive: boolean): Promise<string[]> {
  const known = getters.getStoreDetailss
  const branch = await (known ? quietly(findBranch()) : orFailureNotice(findBranch()))
  return toReceive ? [] : dispatch('fetchAccountTypes', (branch === undefined ? known : branch)?.id)
}

const isActive = (link: PettyCashLinkStatus | null | undefined) => isSet(link?.success) && isSet(link?.linked)
