/*
 * Sends a mass update once it is complete and the user stands by it, then brings the scale up to
 * date where that is concerned. Price and flag updates both go through the general sending and
 * turn to the scale only after it answered true. An error of the post isn't caught here, so it
 * reaches the caller and the scale is left alone.
 */
import { tellInPlace } from '@/core/failures/errorHandler'
import { showError, showInfo, showSuccess, showWarning } from '@/core/messages/messages'
import { ToastService } from '@/core/messages/toasts'
import { isMeant } from '@/core/dialogs/doubts'
import { readScaleItems, sendNewPrices } from '@/shared/itemFields/scalePrices'
import { dispatch } from '@/store/store'
import { priceDoubt, tooManyItems } from './doubts'
import { postMassUpdate, scaleQuery } from './requests'
import { missingChoice, scaleProblem, type Change, type FlagUpdate, type PriceUpdate, type Scope } from './updates'

/**
 * A type without an entry, such as printer, gets only the general message.
 */
const successes: Partial<Record<Change['type'], string>> = {
  cookingLink: 'Cooking link update completed!',
  priceChange: 'Price update completed!',
  taxLabel: 'Tax Label update completed!',
  itemFlags: 'Stock settings updated successfully!',
}

/** False when nothing was sent: something is still to be chosen, or the user thought again. */
export async function sendUpdate(change: Change, scope: Scope): Promise<boolean> {
  const missing = missingChoice(change, scope)
  if (missing) {
    showWarning(missing)
    return false
  }
  if (!(await isMeant(tooManyItems(scope), priceDoubt(change)))) return false
  // Change and scope become one flat object, in which the type tells what kind of update it is.
  await postMassUpdate({ ...change, ...scope })
  showSuccess('Update Successful')
  const success = successes[change.type]
  if (success) showSuccess(success)
  return true
}

/** False when the prices stay as they are. */
export async function updatePrices(priceUpdate: PriceUpdate, scope: Scope): Promise<boolean> {
  if (!(await sendUpdate({ type: 'priceChange', priceUpdate }, scope))) return false
  // Not awaited, so the answer doesn't depend on the scale. The query already narrows the items to
  // the scope, so the filter lets each one pass.
  void sendNewPrices(() => true, scaleQuery(scope))
  return true
}

/** True once the flags are saved, whether or not the scale could be told. */
export async function updateStockSettings(flagUpdate: FlagUpdate, scope: Scope): Promise<boolean> {
  // Checked before anything is asked or posted. The flags start with hotKey 0, so ticking
  // scaleItem alone is refused until a button from 1 to 226 is given.
  const problem = scaleProblem(flagUpdate)
  if (problem) {
    showError(problem)
    return false
  }
  if (!(await sendUpdate({ type: 'itemFlags', flagUpdate }, scope))) return false
  if (flagUpdate.scaleItem) await pushToScale(scope)
  return true
}

/**
 * Failures end here as a warning: the flags are stored by now, and an error passed on would make
 * the saving look failed.
 */
async function pushToScale(scope: Scope): Promise<void> {
  try {
    const items = await readScaleItems(scaleQuery(scope))
    showInfo(`sending ${items.length} item(s) to scale`)
    if (items.length) await dispatch('sendPriceToScale', items)
  } catch (error) {
    const message = `Stock settings saved, but scale push failed: ${tellInPlace(error)}`
    if (window.hardwareIPC?.scaleSaveProduct) ToastService.warning(message, undefined, { duration: 0 })
    else showWarning(message)
  }
}
