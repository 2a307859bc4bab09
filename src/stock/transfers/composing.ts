import { onScopeDispose } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'
import { tellInPlace, quietly, wasRefused } from '@/core/failures/errorHandler'
import { throwErr } from '@/core/messages/messages'
import { hold } from '@/core/navigation/waiting/holding'
import { returnTo, router } from '@/core/navigation/router'
import { askBeforeLeaving } from '@/core/navigation/unsaved'
import { commit } from '@/store/store'
import { draftInAddress, forgetOnLeaving, hasUnsavedLines, isScreenOf, type Draft } from './draft'
import { releaseLockOnLeaving, takeEditLock, tellLockRefused } from './editLock'

/**
 * For every screen on which a transfer is composed. Between them its lines and its edit lock are kept; leaving them all
 * asks about unsaved lines, and then frees the transfer.
 */
export function useComposing(): Draft {
  const draft = draftInAddress()
  const goesOn = (to?: RouteLocationNormalized) => Boolean(to && isScreenOf(draft, to))
  askBeforeLeaving((to) => hasUnsavedLines(draft) && !goesOn(to), {
    title: 'Leave the transfer?',
    text: 'What was added to the transfer or changed on this screen will be lost.',
    cancel: 'Keep Editing',
  })
  onScopeDispose(router.beforeResolve((to) => void (goesOn(to) || forgetOnLeaving(draft))))
  if (draft.source === 'sent') releaseLockOnLeaving(draft.stockSentId ?? '', goesOn)
  return draft
}

/** The same for the screens beside the list of lines. They have the lock already, unless the page was reloaded. */
export function useSideRoad(): Draft {
  const draft = useComposing()
  void quietly(hold(() => lockOrGiveUp(draft)))
  return draft
}

/** False when a sent transfer can't be edited: the user is told, and is back at its list. */
export async function lockOrGiveUp(draft: Draft): Promise<boolean> {
  try {
    if (draft.source === 'sent') await takeEditLock(draft.stockSentId ?? '')
    return true
  } catch (error) {
    // No answer is no refusal: what was changed so far waits for "Retry".
    if (!wasRefused(error)) throw error
    if (hasUnsavedLines(draft)) {
      const text = `Transfer ${draft.documentNumber} stays as it was sent. ${tellInPlace(error)}`
      void throwErr(text, 'Your changes were not saved')
      commit('clearItemsToSend')
    } else tellLockRefused(error)
    await returnTo({ name: 'not-received-transfer' })
    return false
  }
}
