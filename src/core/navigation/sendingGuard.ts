import { watch } from 'vue'
import type { Router } from 'vue-router'
import { dialogs, leaveBusyDialogs } from '@/core/dialogs/dialogs'
import { ask, isAsking, openQuestions } from '@/core/dialogs/questions'
import { normalizeError } from '@/core/failures/classify'
import { ErrorUxPresenter } from '@/core/failures/present'
import { isLoading, resetLoading } from '@/core/messages/loading'
import { ToastService } from '@/core/messages/toasts'
import { hasWrites, isSending, leaveWrites, type LeftWork } from '@/core/requests/underWay'
import { isOtherRecord } from './viewKeys'

const warning = 'Something is still being sent. It can no longer be stopped, and you will be told how it ended.'
const title = 'Sent from the screen that you left'

/** While a write of the user's is under way, no road leads away from it unasked. Escape asks where it covers the screen. */
export function holdWhileSending(router: Router): void {
  router.beforeEach((to, from) => (to.path === from.path && !isOtherRecord(to, from)) || mayLeaveWrites())
  window.addEventListener('beforeunload', (event) => hasWrites() && event.preventDefault())
  window.addEventListener('keydown', ({ key }) => key === 'Escape' && isCovered() && void mayLeaveWrites())
}

let answer: Promise<boolean> | undefined

/** True when nothing is being sent, or the user goes on without its answer. */
export function mayLeaveWrites(): Promise<boolean> | true {
  return !isSending() || (answer ??= askToLeave().finally(() => (answer = undefined)))
}

async function askToLeave(): Promise<boolean> {
  const asked = ask({
    title: 'Leave while it is sent?',
    text: warning,
    icon: 'warning',
    confirm: 'Leave',
    cancel: 'Wait',
  })
  const question = openQuestions.at(-1)!
  // The next part of the same work follows at once.
  let timer = 0
  const stop = watch(isSending, (goesOn) => {
    clearTimeout(timer)
    if (!goesOn) timer = window.setTimeout(() => question.answer({ by: 'timer', confirmed: false, values: {} }), 300)
  })
  const { confirmed, by } = await asked
  stop()
  clearTimeout(timer)
  if (confirmed) leaveWritesBehind()
  // Nothing is sent any more, so nothing keeps the user, unless the answer has brought a question of its own.
  return confirmed || (by === 'timer' && !isAsking.value)
}

/** For a question that leads away by itself, such as that of a logout: says in it what is being sent. */
export const withSendingNote = (text?: string) => (isSending() ? [text, warning].filter(Boolean).join('\n\n') : text)

/** Whoever was asked goes on: what was sent ends in the background. */
export function leaveWritesBehind(): void {
  if (!isSending()) return
  leaveBusyDialogs()
  resetLoading()
  void leaveWrites().then(tellEnding)
}

function tellEnding({ isTold, failure }: LeftWork): void {
  if (isTold) return
  if (failure) void ErrorUxPresenter.present(normalizeError(failure), { title, duration: 0 })
  else ToastService.success('It has been saved.', title, { duration: 0 })
}

const isCovered = () => isLoading.value || [...dialogs, ...openQuestions].some(({ isOpen, isBusy }) => isOpen && isBusy)
