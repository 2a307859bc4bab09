import { computed, markRaw, shallowReactive } from 'vue'
import { phrase } from '@/core/values/format'
import type { DialogState } from './dialogWork'
import {
  cleanValues,
  initialValues,
  type QuestionField,
  type QuestionValues,
  type ValueOf,
  type ValuesOf,
} from './questionFields'

/**
 * Asks, and resolves with the way the dialog was closed. The values are typed by the fields, the result by the work.
 *
 *     const { confirmed } = await ask({
 *       title: 'Adjust Qty',
 *       fields: [{ name: 'qty', label: 'Quantity', kind: 'number', step: 0.001, required: true }],
 *       work: ({ qty }) => adjust(item, qty),
 *     })
 *     if (confirmed) await items.run()
 */
export function ask<const Fields extends readonly QuestionField[] = [], Result = undefined>(
  question: Question<Fields, Result>,
): Promise<Answer<ValuesOf<Fields>, Result>>
export function ask(question: object): Promise<unknown> {
  return new Promise((resolve) => {
    const open: OpenQuestion = shallowReactive({
      id: (count += 1),
      question: markRaw(question as AnyQuestion),
      isOpen: true,
      isBusy: false,
      isOutdated: false,
      answer(given) {
        const index = openQuestions.indexOf(open)
        if (index < 0) return
        openQuestions.splice(index, 1)
        resolve(given)
      },
    })
    openQuestions.push(open)
  })
}

/** `if (!(await confirmed({ title: 'Delete this barcode?', work: () => remove(barcode) }))) return` */
export async function confirmed(question: Question): Promise<boolean> {
  return (await ask({ icon: 'question', confirm: 'Yes', cancel: 'No', ...question })).confirmed
}

/**
 * The usual question before something is deleted for good; true once the work has deleted it. Its text says what goes, so
 * that a press on the wrong row still shows: `confirmedDeletion(goneForGood(safe.ChartName), () => archiveSafe(safe.id))`
 */
export function confirmedDeletion(text: string, work: () => Promise<unknown>): Promise<boolean> {
  const words = { title: 'Are you sure?', text, confirm: 'Yes, delete it!', cancel: 'Cancel' }
  return confirmed({ ...words, icon: 'warning', danger: true, work })
}

export const goneForGood = (what: string | null | undefined) => phrase`${what}\nYou won't be able to revert this!`

/** One value, or null when the dialog was left: `await askFor({ title: 'Copies', field: { label: 'Copies', kind: 'number' } })` */
export function askFor<const Field extends Omit<QuestionField, 'name'>>(
  question: QuestionLook & QuestionSteps<{ value: ValueOf<Field> }, unknown> & { field: Field },
): Promise<ValueOf<Field> | null>
export async function askFor({ field, ...question }: QuestionLook & { field: Omit<QuestionField, 'name'> }) {
  const answer = await ask({ ...question, fields: [{ ...field, name: 'value' }] })
  return answer.confirmed ? (answer.values.value as unknown) : null
}

export interface Question<Fields extends readonly QuestionField[] = [], Result = unknown>
  extends QuestionLook, QuestionSteps<ValuesOf<Fields>, Result> {
  fields?: Fields
}

export interface QuestionLook {
  title: string
  text?: string
  icon?: 'question' | 'info' | 'success' | 'warning' | 'error'
  /** Label of the button that goes on. */
  confirm?: string
  /** What that button reads while the work runs. */
  busyText?: string
  /** Marks a step that can't be taken back. */
  danger?: boolean
  /** A third button with a meaning of its own. */
  deny?: string
  /** Label of the button that leaves; false for none. */
  cancel?: string | false
  /**
   * Whether Escape, the phone's back key and a click outside close it, told apart in the answer. Unless this says
   * otherwise they do; one with fields or work gives way only to the keys, and only until something is typed.
   */
  closable?: boolean
  closeButton?: boolean
  /** Milliseconds after which it closes by itself. */
  closeAfter?: number
  /** Width in pixels, or the whole window. */
  size?: number | 'fullscreen'
  /** The question concerns the store, not the open screen: it stays until the store or the employee changes. */
  outlivesScreen?: boolean
}

interface QuestionSteps<Values, Result> {
  /** What is wrong with the values, shown inside the dialog, which stays open. */
  validate?: (values: Values) => Problem | Promise<Problem>
  /**
   * Runs behind the busy confirm button before the dialog closes. A failure keeps it open with its text; so does `false`.
   * Only the write belongs here: the caller reloads after the dialog.
   */
  work?: (values: Values) => Promise<Result | false>
}

type Problem = string | null | undefined

/** "gone": nobody answered, since the screen, the store or the employee changed. */
export type WayOut = 'deny' | 'cancel' | 'close' | 'outside' | 'escape' | 'timer' | 'gone'

export type Answer<Values, Result> =
  | { by: 'confirm'; confirmed: true; values: Values; result: Result }
  | { by: WayOut; confirmed: false; values: { [Name in keyof Values]: Values[Name] | null }; result?: undefined }

/** A question as the dialog that draws it sees it, whatever its fields. */
type AnyQuestion = QuestionLook & QuestionSteps<QuestionValues, unknown> & { fields?: readonly QuestionField[] }

export interface OpenQuestion extends DialogState {
  id: number
  question: AnyQuestion
  answer: (answer: { by: 'confirm' | WayOut; confirmed: boolean; values: QuestionValues; result?: unknown }) => void
}

export const openQuestions = shallowReactive<OpenQuestion[]>([])
export const isAsking = computed(() => openQuestions.length > 0)

let count = 0

/** Questions that the change has overtaken count as left. A message that only waits to be read stays. */
export function leaveQuestions(changed: 'screen' | 'session'): void {
  for (const open of [...openQuestions]) {
    if (isMessage(open) || (open.question.outlivesScreen && changed === 'screen')) continue
    open.isOutdated = true
    if (!open.isBusy) leave(open)
  }
}

function isMessage({ question: { fields = [], work, cancel, deny } }: OpenQuestion): boolean {
  return cancel === false && !deny && !work && fields.length === 0
}

function leave({ question: { fields = [] }, answer }: OpenQuestion): void {
  answer({ by: 'gone', confirmed: false, values: cleanValues(fields, initialValues(fields)) })
}
