import { computed, markRaw, ref, shallowReactive, type Ref } from 'vue'

/** One field of a dialog. */
export interface QuestionField {
  name: string
  label: string
  kind?: 'text' | 'longText' | 'number' | 'password' | 'email' | 'date' | 'dateTime' | 'choice' | 'radio' | 'switch'
  initial?: string | number | boolean | null
  /** Choices by value: a list of texts, or records with a title and a value. */
  options?: (string | { title: string; value: string | number })[]
  required?: boolean
  min?: number
  max?: number
  step?: number
  maxLength?: number
  hint?: string
  placeholder?: string
  autocomplete?: string
  /** Blanks around the text stay. */
  asTyped?: boolean
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- typed by the fields asked
export type QuestionValues = Record<string, any>

export interface Question {
  title: string
  text?: string
  icon?: 'question' | 'info' | 'success' | 'warning' | 'error'
  fields?: QuestionField[]
  /** Label of the button that goes on. */
  confirm?: string
  /** Marks a step that can't be taken back. */
  danger?: boolean
  /** A third button with a meaning of its own. */
  deny?: string
  /** Label of the button that leaves; false for none. */
  cancel?: string | false
  /** The leaving button comes last, where the confirming one usually is. */
  reversed?: boolean
  /** A click outside and the Escape key close it, told apart in the answer. On unless fields or work could be lost. */
  closable?: boolean
  closeButton?: boolean
  /** Milliseconds after which it closes by itself. */
  closeAfter?: number
  /** Width in pixels, or the whole window. */
  size?: number | 'fullscreen'
  /** What is wrong with the values, shown inside the dialog, which stays open. */
  validate?: (values: QuestionValues) => string | null | undefined | Promise<string | null | undefined>
  /** Runs behind the busy confirm button before the dialog closes. A failure keeps it open with its text; so does `false`. */
  work?: (values: QuestionValues) => Promise<unknown>
}

export interface Answer<Result = unknown> {
  by: 'confirm' | 'deny' | 'cancel' | 'close' | 'outside' | 'escape' | 'timer'
  confirmed: boolean
  values: QuestionValues
  /** What `work` answered. */
  result?: Result
}

export interface OpenQuestion {
  id: number
  question: Question
  answer: (answer: Answer) => void
  /** Its work runs: until that ends the dialog stays, so that nobody misses how it ended. */
  isBusy: Ref<boolean>
}

export const openQuestions = shallowReactive<OpenQuestion[]>([])
export const isAsking = computed(() => openQuestions.length > 0)

let count = 0

/** Asks, and resolves with the way the dialog was closed. Dialogs lie above every loader. */
export function ask<Result = unknown>(question: Question): Promise<Answer<Result>> {
  return new Promise((resolve) => {
    count += 1
    const id = count
    const answer = (given: Answer) => {
      const index = openQuestions.findIndex((open) => open.id === id)
      if (index < 0) return
      openQuestions.splice(index, 1)
      resolve(given as Answer<Result>)
    }
    openQuestions.push({ id, question: markRaw(question), answer, isBusy: ref(false) })
  })
}

/** `if (!(await confirmed({ title: 'Delete this barcode?' }))) return` */
export async function confirmed(question: Question): Promise<boolean> {
  return (await ask({ icon: 'question', confirm: 'Yes', cancel: 'No', ...question })).confirmed
}

/** One value, or null when the dialog was left. */
export async function askFor<Value = string>(
  question: Omit<Question, 'fields'> & { field: Omit<QuestionField, 'name'> },
): Promise<Value | null> {
  const { field, ...rest } = question
  const answer = await ask({ ...rest, fields: [{ ...field, name: 'value' }] })
  return answer.confirmed ? (answer.values.value as Value) : null
}

/** Closes the dialog on top, as the phone's back key does. False when there is none. */
export function closeTopQuestion(): boolean {
  const top = openQuestions.at(-1)
  if (top && !top.isBusy.value) top.answer({ by: 'escape', confirmed: false, values: {} })
  return top !== undefined
}
