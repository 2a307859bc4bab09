import { tellInPlace, isUnconfirmed } from '@/core/failures/errorHandler'
import type { Current } from '@/core/kit/record/record'
import { mayBeBooked, noteChecked } from '@/core/requests/repeats'
import { isSet } from '@/core/values/flags'
import { isValidString } from '@/core/values/format'
import {
  membershipName,
  type PriceLevel,
  type StoreGroupMember,
  type StoreGroupRecord,
} from '@/store/franchise/storeGroups'
import type { DiscountType } from '@/store/sales/debtors'
import { dispatch, getters } from '@/store/store'

/** The prices that a group can use, each with the price level that it gives a member's account. */
export const priceLevels: { value: PriceLevel; title: string; discountType: DiscountType }[] = [
  { value: 'Retail', title: 'Normal / Retail', discountType: 'Normal' },
  { value: 'Cost', title: 'Cost', discountType: 'From Cost' },
  { value: 'Price_1', title: 'Price 1', discountType: 'Price 1' },
  { value: 'Price_2', title: 'Price 2', discountType: 'Price 2' },
  { value: 'Price_3', title: 'Price 3', discountType: 'Price 3' },
  { value: 'Price_4', title: 'Price 4', discountType: 'Price 4' },
  { value: 'Price_5', title: 'Price 5', discountType: 'Price 5' },
]

type Store = Pick<StoreGroupMember, 'store_id' | 'StoreName'>

export async function joinGroup(group: StoreGroupRecord, store: Store): Promise<void> {
  await join(group, store, await accountFor(group, store))
}

/** Members that a failed save may have left outside their group, by store id. The next save takes them in again. */
export type LeftOut = Map<number, StoreGroupMember>

/**
 * Saves a group, after its members were given an account (where it invoices) or parted from theirs (where it doesn't).
 * The members are read anew, since an earlier try may have changed some of them.
 */
export async function saveGroup(group: Current<StoreGroupRecord>, leftOut: LeftOut = new Map()): Promise<void> {
  const members = await readMembers(group, [...leftOut.values()])
  const missing = [...leftOut.values()].filter(
    ({ store_id }) => !members.some((member) => member.store_id === store_id),
  )
  const outdated = members.filter(
    (member) => !isSet(group.invoice) || (!isValidString(member.debtor_code) && !isInvoicer(member)),
  )
  const changes = [
    ...outdated.map((member) => ({ member, change: renew(group, member, leftOut) })),
    ...missing.map((member) => ({ member, change: takeIn(group, member, leftOut) })),
  ]
  const outcomes = await Promise.allSettled(changes.map(({ change }) => change))
  const problems = outcomes.flatMap((outcome, index) =>
    outcome.status === 'rejected' ? `${changes[index]!.member.StoreName}: ${tellInPlace(outcome.reason)}` : [],
  )
  if (problems.length) throw new Error(`The group was not saved. ${problems.join(' ')}`, { cause: problems })
  await dispatch('updateStoreGroup', group)
}

/** The registry can't change a membership, only remove one and add another. */
async function renew(group: StoreGroupRecord, member: StoreGroupMember, leftOut: LeftOut): Promise<void> {
  const account = await accountFor(group, member)
  leftOut.set(member.store_id, member)
  await made(dispatch('removeStoreFromFranchiseGroup', member.id), async () => !(await isIn(group, member)))
  try {
    await made(join(group, member, account), () => isIn(group, member))
  } catch (failure) {
    const reason = tellInPlace(failure)
    // Whether it joined can't be read either. It would be in the group twice.
    if (await mayBeBooked(joining(group, member)))
      throw new Error(`${reason} It may be out of the group now: update again.`, { cause: failure })
    await join(group, member, member.debtor_code ?? undefined).catch((second: unknown) => {
      const text = `${reason} It is out of the group now: update again, or add it. ${tellInPlace(second)}`
      throw new Error(text, { cause: second })
    })
    leftOut.delete(member.store_id)
    throw failure
  }
  leftOut.delete(member.store_id)
}

async function takeIn(group: StoreGroupRecord, member: StoreGroupMember, leftOut: LeftOut): Promise<void> {
  await joinGroup(group, member)
  leftOut.delete(member.store_id)
}

/** Where the answer to a change was lost, the registry tells whether it was made. Half of a renewal would cost a membership. */
async function made(change: Promise<void>, isMade: () => Promise<boolean>): Promise<void> {
  try {
    await change
  } catch (failure) {
    if (!isUnconfirmed(failure) || !(await isMade())) throw failure
  }
}

async function isIn(group: StoreGroupRecord, store: Store): Promise<boolean> {
  const members = await readMembers(group, [store])
  return members.some(({ store_id }) => String(store_id) === String(store.store_id))
}

/** It tells which of the stores joined, and which didn't. So nobody is asked about an answer to that which was lost. */
async function readMembers(group: StoreGroupRecord, stores: Store[]): Promise<StoreGroupMember[]> {
  const members = await dispatch('getStoresByGroup', group.franchise_group_name)
  for (const store of [...members, ...stores]) await noteChecked(joining(group, store))
  return members
}

const joining = ({ id }: StoreGroupRecord, { store_id }: Store) => membershipName({ store_id, group_id: id })

async function join(group: StoreGroupRecord, { store_id }: Store, debtor_code?: string): Promise<void> {
  await dispatch('addStoreToFranchiseGroup', { store_id, group_id: group.id, debtor_code })
}

/** The current store invoices the others. It may be in a group itself, for its prices. */
const isInvoicer = ({ StoreName }: Store) => StoreName === getters.getCurrentStore?.StoreName

/** The code of the store's account with the current store; nothing where that doesn't invoice it. */
async function accountFor({ invoice, send_at }: StoreGroupRecord, store: Store): Promise<string | undefined> {
  if (!isSet(invoice) || isInvoicer(store)) return undefined
  const level = priceLevels.find(({ value }) => value === send_at)?.discountType ?? 'Normal'
  return (await accountOf(store.StoreName, level)) ?? openAccount(store.StoreName, level)
}

/** A store that was in a group before, or whose membership failed, has its account still. What it owes stays in one place. */
async function accountOf(name: string, level: DiscountType): Promise<string | undefined> {
  const accounts = await dispatch('getAllDebtors', { name })
  return accounts.find(({ Name, Surname, DiscountType }) => Name === name && !Surname && DiscountType === level)?.Id
}

async function openAccount(Name: string, DiscountType: DiscountType): Promise<string> {
  await dispatch('requireCurrencies')
  const account = await dispatch('createDebtor', {
    Name,
    Surname: '',
    vat: '',
    CellNumber: '',
    Adress1: '',
    Area: '',
    isCash: false,
    Currency: getters.getBaseCurrency,
    DiscountType,
    DiscountAmount: 0,
    isFranchise: false,
  })
  if (!account?.Id)
    throw new Error(`A customer account was opened for ${Name}, but the service did not tell its code. Try again.`)
  return account.Id
}
