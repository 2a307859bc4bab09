import { onScopeDispose } from 'vue'
import type { RouteLocationNormalized, Router } from 'vue-router'
import { confirmed, type QuestionLook } from '@/core/dialogs/questions'
import { showLoading } from '@/core/messages/loading'
import { isWriting } from '@/core/requests/http'
import { isOtherRecord } from './viewKeys'

/**
 * The one place that knows what was typed and isn't saved yet. Whatever would drop it asks here first: another screen, a
 * reload, another store or employee, a link from a companion app.
 */
interface Entries {
  /** `to` is the next screen; without one everything ends. */
  exist: (to?: RouteLocationNormalized) => boolean
  words: LossWords
}

/** `title` asks for the one loss, `text` says what would be lost. */
export type LossWords = Pick<QuestionLook, 'title' | 'cancel'> & { text: string }

const onScreen = new Set<Entries>()
const held = new Set<Entries>()

/** For a screen whose entries end with it. */
export function askBeforeLeaving(exist: Entries['exist'], words: LossWords): void {
  const entries = { exist, words }
  onScreen.add(entries)
  onScopeDispose(() => onScreen.delete(entries))
}

/**
 * For entries that the data store holds from one screen to the next. The answered function asks before something else
 * takes their place.
 */
export function askBeforeDropping(exist: () => boolean, words: LossWords): () => Promise<boolean> {
  const entries = { exist, words }
  held.add(entries)
  return async () => mayLose([entries])
}

/** Before everything ends: a reload, another store, another employee. True when nothing is lost, or the user agrees. */
export const mayLoseAll = () => mayLose([...onScreen, ...held])

/** Starts the client anew, which also brings the session up to date. What isn't saved is asked about before. */
export async function reloadPage(): Promise<void> {
  if (!(await mayLoseAll())) return
  leaveUnasked()
  showLoading()
  window.location.reload()
}

/** The user has been asked already: the browser needn't. */
export function leaveUnasked(): void {
  window.addEventListener('beforeunload', (event) => event.stopImmediatePropagation(), { capture: true })
}

/** For a question that leads away by itself, such as that of a logout: says in it what would be lost. */
export function withLosses(text?: string, ends: 'screen' | 'session' = 'session'): string | undefined {
  const losses = lossesIn(ends === 'screen' ? [...onScreen] : [...onScreen, ...held])
  return [text, ...losses.map(({ words }) => words.text)].filter(Boolean).join('\n\n')
}

/** Whoever was asked in those words is not asked again on the way out. */
export function forgetEntries(): void {
  onScreen.clear()
}

export function guardEntries(router: Router): void {
  router.beforeEach((to, from) => {
    const isSameScreen = to.path === from.path && !isOtherRecord(to, from)
    // Who was sent on to another screen has been asked on the way to the first.
    return isSameScreen || Boolean(to.redirectedFrom) || mayLose([...onScreen], to)
  })
  window.addEventListener('beforeunload', (event) => {
    if (isWriting() || lossesIn([...onScreen, ...held]).length > 0) event.preventDefault()
  })
}

const lossesIn = (entries: Entries[], to?: RouteLocationNormalized) => entries.filter(({ exist }) => exist(to))

async function mayLose(entries: Entries[], to?: RouteLocationNormalized): Promise<boolean> {
  const [first, ...others] = lossesIn(entries, to)
  if (!first) return true
  const text = [first, ...others].map(({ words }) => words.text).join('\n\n')
  return confirmed({ icon: 'warning', confirm: 'Leave', danger: true, ...first.words, text })
}
