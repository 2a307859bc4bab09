import { reactive, ref, toRef } from 'vue'
import { isReadable } from '@/core/failures/classify'
import { tellInPlace, tellFailure, wasRefused } from '@/core/failures/errorHandler'
import { useAction } from '@/core/kit/load'
import { whileLoading } from '@/core/messages/loading'

/**
 * One step of a sign-in: a `useAction` under the loader whose refusal stands in the form as `problem`. The work answers
 * why it went no further, or nothing. `retype` gives the field back to the user after that.
 */
export function useAttempt(work: () => Promise<string | void>, retype?: () => void) {
  const problem = ref('')
  const action = useAction(async () => {
    problem.value = ''
    problem.value = (await whileLoading(work, 'Authenticating...').catch(problemOf)) ?? ''
    retype?.()
  })
  return reactive({ problem, isBusy: toRef(action, 'isBusy'), run: action.run })
}

/** A refusal belongs in the form. A service that failed goes through the failure path, which offers a way to support. */
function problemOf(error: unknown): string {
  const isOwnWord = error instanceof Error && error.constructor === Error && !isReadable(error)
  if (isOwnWord || wasRefused(error)) return tellInPlace(error)
  tellFailure(error)
  return ''
}
