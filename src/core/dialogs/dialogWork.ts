import { ref } from 'vue'
import { isCalledOff, isSlip, tellFailure, tellInPlace } from '@/core/failures/errorHandler'
import { hold } from '@/core/navigation/waiting/holding'

/** What every open dialog has, a question too. */
export interface DialogState {
  isOpen: boolean
  /** The dialog's work runs: until that ends the dialog stays, so that nobody misses how it ended. */
  isBusy: boolean
  /** The dialog's work has led to another screen, store or employee: it tells how that ended and starts nothing more. */
  isOutdated: boolean
}

/** Runs the work of a dialog, one piece at a time, and keeps the words of its failure for the dialog to show. */
export function useDialogWork(state: () => DialogState) {
  const problem = ref('')

  async function run(work: () => unknown): Promise<void> {
    const dialog = state()
    if (dialog.isBusy || dialog.isOutdated) return
    dialog.isBusy = true
    problem.value = ''
    try {
      await hold(work)
    } catch (error) {
      // A slip in our own code goes on to the handler of uncaught failures, which also reports it.
      if (isSlip(error)) throw error
      if (dialog.isOpen && !isCalledOff(error)) problem.value = tellInPlace(error)
      else tellFailure(error)
    } finally {
      dialog.isBusy = false
    }
  }
  return { problem, run }
}
