import { onScopeDispose } from 'vue'
import type { RouteLocationNormalized, Router } from 'vue-router'
import { ask, type QuestionLook } from '@/core/dialogs/questions'
import { showLoading } from '@/core/messages/loading'
import { isWriting } from '@/core/requests/http'
import { wantedPlace } from './destination'
import { isSameScreen } from './viewKeys'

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
export type LossWords = Pick<QuestionLook, 'title' | 'confirm' | 'cancel'> & {
  text: string
  /** A further button, which saves it instead. Its work answers whether that succeeded. */
  save?: { label: string; work: () => Promise<boolean> }
}

const onScreen = new Set<Entries>()
const held = new Set<Entries>()

/** For a screen whose entries end with it. The answered function asks before something else takes their place. */
export function askBeforeLeaving(exist: Entries['exist'], words: LossWords): () => Promise<boolean> {
  const entries = { exist, words }
  onScreen.add(entries)
  onScopeDispose(() => onScreen.delete(entries))
  return async () => mayLose([entries])
}

/**
 * For entries that the data store holds from one screen to the next. The answered function asks before something else
 * takes their place. Where a screen does that as it opens, `isReplacedAt` knows it, and the way there asks.
 */
export function askBeforeDropping(
  exist: () => boolean,
  words: LossWords,
  isReplacedAt: (to: RouteLocationNormalized) => boolean = () => false,
): () => Promise<boolean> {
  const entries: Entries = { exist: (to) => exist() && (!to || isReplacedAt(to)), words }
  held.add(entries)
  return async () => mayLose([entries])
}

/** Before other content takes their place on the same screen. */
export const mayReplaceEntries = () => mayLose([...onScreen])

/** Before everything ends: a reload, another store, another employee. True when nothing is lost, or the user agrees. */
export const mayLoseAll = () => mayLose([...onScreen, ...held])

export const isAnythingUnsaved = () => lossesIn([...onScreen, ...held]).length > 0

/** Starts the client anew, which also brings the session up to date. What isn't saved is asked about before. */
export async function reloadPage(): Promise<void> {
  if (!(await mayLoseAll())) return
  leaveUnasked()
  showLoading()
  window.location.reload()
}

/** The user has been asked already: the browser needn't, until the answered function is called. */
export function leaveUnasked(): () => void {
  isAsked = true
  return () => (isAsked = false)
}
let isAsked = false

/** Hands an address to another app, such as the mail program. The page stays, although browsers take it for a way out. */
export function openInOtherApp(address: string): void {
  const stay = leaveUnasked()
  window.location.href = address
  stay()
}

/** For a question that leads away by itself, such as that of a logout: says in it what would be lost. */
export function withLosses(text?: string, ends: 'screen' | 'session' = 'session'): string | undefined {
  const losses = lossesIn(ends === 'screen' ? [...onScreen] : [...onScreen, ...held])
  return [text, textOf(losses)].filter(Boolean).join('\n\n')
}

/** Whoever was asked in those words is not asked again on the way out. */
export function forgetEntries(): void {
  onScreen.clear()
}

export function guardEntries(router: Router): void {
  let answered: ReturnType<typeof wantedPlace> | undefined
  router.beforeEach(async (to, from) => {
    const entries = [...onScreen, ...held]
    // Whoever has agreed isn't asked again where a guard then leads elsewhere.
    if (isSameScreen(to, from) || lossesIn(entries, to).length === 0 || wantedPlace(to) === answered) return true
    const mayLeave = await mayLose(entries, to)
    if (mayLeave) answered = wantedPlace(to)
    return mayLeave
  })
  window.addEventListener('beforeunload', (event) => {
    if (!isAsked && (isWriting() || isAnythingUnsaved())) event.preventDefault()
  })
}

/** Two forms of one screen say the same, and it is read once. */
const textOf = (losses: Entries[]) => [...new Set(losses.map(({ words }) => words.text))].join('\n\n')

const lossesIn = (entries: Entries[], to?: RouteLocationNormalized) => entries.filter(({ exist }) => exist(to))

async function mayLose(entries: Entries[], to?: RouteLocationNormalized): Promise<boolean> {
  const losses = lossesIn(entries, to)
  if (!losses[0]) return true
  const { save, ...words } = losses[0].words
  const way = losses.length === 1 ? save : undefined
  const look = {
    icon: 'warning',
    confirm: 'Leave',
    danger: true,
    ...words,
    text: textOf(losses),
    deny: way?.label,
  } as const
  const { by } = await ask(look)
  return by === 'confirm' || (by === 'deny' && way!.work())
}
