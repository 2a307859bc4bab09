import type { Destination } from '@/core/navigation/destination'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { isUnconfirmed, quietly, wasRefused } from '@/core/failures/errorHandler'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import { backOffice, franchise, get, onlineSales, put } from '@/core/requests/http'
import { ask } from '@/core/dialogs/questions'
import { isSameCode } from '@/core/values/codes'
import { isAnythingSet } from '@/core/values/flags'
import { defineModule } from '@/store/registry'
import { returnTo } from '@/core/navigation/router'
import { withLosses } from '@/core/navigation/unsaved'
import { Storage } from '@/core/storage/storage'
import { codeProblem, itemRoute, type ItemCode } from './stockItem'
import type { Context } from '@/store/store'

export interface StockCodeChange {
  oldPLU: ItemCode
  newPLU: string
  Description?: string
}

/** Codes of items, and of customers on account, which change in the same way. */
export const stockCodesModule = defineModule({
  state: () => ({}),

  actions: {
    /** Whether the code is in use. */
    async validateItemCode(_: Context<object>, plu: ItemCode): Promise<boolean> {
      return isAnythingSet(await get(backOffice`generalStockStats/${await storeDB()}/validatePlu`, { query: { plu } }))
    },

    /** The new code of the item, once its screen has begun anew under it. */
    async changeCode({ dispatch }: Context<object>, oldPLU: ItemCode): Promise<string | null> {
      const newPLU = await askForCode('Change Stock Code / Barcode', (typed) =>
        dispatch('updateCodeApi', { oldPLU, newPLU: typed }),
      )
      if (newPLU) await openAnew(`Stock Code ${newPLU} Saved`, itemRoute(newPLU))
      return newPLU
    },
    async updateCodeApi({ dispatch }: Context<object>, change: StockCodeChange): Promise<void> {
      const problem = codeProblem(change.newPLU)
      if (problem) throw new Error(problem)
      const body = { ...change, username: await actingUser(), pc: await Storage.getPCName() }
      await confirmedChange(put(franchise`stock/${await storeDB()}/updatePLU`, body), {
        oldCode: change.oldPLU,
        newCode: change.newPLU,
        // The old code may go on leading to the item as a further barcode.
        find: async (code) => isSameCode((await dispatch('getItemByPLU', code))?.PLU, code),
      })
    },

    async changeCode1({ dispatch }: Context<object>, oldID: ItemCode): Promise<void> {
      const newID = await askForCode('Change Debtor Id', (typed) => dispatch('updateCodeApi1', { oldID, newID: typed }))
      if (newID) await openAnew(`Debtor Code ${newID} Saved`, { name: 'debtor-update', query: { id: newID } })
    },
    async updateCodeApi1(
      { dispatch }: Context<object>,
      { oldID, newID }: { oldID: ItemCode; newID: string },
    ): Promise<void> {
      await confirmedChange(put(onlineSales`debtor/${await storeDB()}/updateID`, { oldID, newID }), {
        oldCode: oldID,
        newCode: newID,
        find: (code) => dispatch('getDebtorByID', String(code)),
      })
    },
  },
})

/** The answer can be lost though the code has changed. Then the item or customer is found under the new code only. */
async function confirmedChange(
  change: Promise<unknown>,
  { oldCode, newCode, find }: { oldCode: ItemCode; newCode: string; find: (code: ItemCode) => Promise<unknown> },
): Promise<void> {
  try {
    await change
  } catch (failure) {
    if (!isUnconfirmed(failure)) throw failure
    const isOldGone = await find(oldCode).then((found) => !found, wasRefused)
    const isNewThere = isOldGone && (await quietly(find(newCode)))
    if (!isNewThere) throw failure
  }
}

/** The saved code, or null when the dialog was left. */
async function askForCode(title: string, save: (code: string) => Promise<unknown>): Promise<string | null> {
  const { confirmed, values } = await ask({
    title,
    text: withLosses('', 'screen'),
    icon: 'info',
    fields: [{ name: 'code', label: 'New Code', isCode: true }],
    confirm: 'Save',
    validate: ({ code }) => (code ? null : 'New Code required'),
    work: ({ code }) => withFailurePrefix('Request failed', save(code)),
  })
  return confirmed ? values.code : null
}

/** The screen still knows the record by its old code, so it starts again under the new one. "Back" skips the old one. */
async function openAnew(text: string, route: Destination): Promise<void> {
  await ask({ title: 'Success', text, icon: 'success', cancel: false })
  await returnTo(route)
}
