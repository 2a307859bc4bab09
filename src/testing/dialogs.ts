import { vi } from 'vitest'
import { dialogs, type DialogComponent, type DialogProps, type DialogResult } from '@/core/dialogs/dialogs'
import { cleanValues, initialValues, problemWithFields, type QuestionValues } from '@/core/dialogs/questionFields'
import { openQuestions, type WayOut } from '@/core/dialogs/questions'
import { tellInPlace } from '@/core/failures/errorHandler'

/*
 * Stands in for the user while nothing is drawn: for tests of code that calls `ask` or `openDialog`.
 * A dialog's own component is tested with `showDialog` of `./shownDialog`.
 */

/**
 * Waits for the question of this title, fills it in and presses its confirming button; fields that aren't named keep
 * their initial value. Answers why it stays open, if it does.
 */
export async function confirmDialog(title: string, entries: QuestionValues = {}): Promise<string | undefined> {
  const open = await dialog(title)
  const { fields = [], validate, work } = open.question
  const unknown = Object.keys(entries).find((name) => !fields.some((field) => field.name === name))
  if (unknown) throw new Error(`The dialog "${title}" has no field "${unknown}"`)
  const values = cleanValues(fields, { ...initialValues(fields), ...entries })
  open.isBusy = true
  try {
    const problem = problemWithFields(fields, values) || (await validate?.(values))
    if (problem) return problem
    const result = await work?.(values)
    if (result === false) return ''
    open.answer({ by: 'confirm', confirmed: true, values, result })
  } catch (error) {
    return tellInPlace(error)
  } finally {
    open.isBusy = false
  }
}

export async function leaveDialog(title: string, by: WayOut = 'cancel'): Promise<void> {
  const { question, answer } = await dialog(title)
  answer({ by, confirmed: false, values: initialValues(question.fields ?? []) })
}

/** The question of this title, once it is open. */
export function dialog(title: string) {
  return vi.waitFor(() => {
    const found = openQuestions.findLast(({ question }) => question.title === title)
    if (!found) throw new Error(`No dialog "${title}" is open`)
    return found
  })
}

/** Waits for the dialog of this component and ends it with this result, or leaves it without one. Answers its props. */
export async function answerDialog<Content extends DialogComponent>(
  content: Content,
  result?: DialogResult<Content>,
): Promise<DialogProps<Content>> {
  const open = await vi.waitFor(() => {
    const found = dialogs.findLast(({ component, isOpen }) => isOpen && component === (content as unknown))
    if (!found) throw new Error('No dialog of this component is open')
    return found
  })
  open.close(result)
  return open.props as DialogProps<Content>
}
