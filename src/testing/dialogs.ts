import { vi } from 'vitest'
import { failureText } from '@/core/failures/errorHandler'
import { openQuestions, type QuestionValues } from '@/core/dialogs/questions'

/** Waits for the dialog of this title, fills it in and presses its confirming button. Answers why it stays open, if it does. */
export async function confirmDialog(title: string, values: QuestionValues = {}): Promise<string | undefined> {
  const { question, answer } = await dialog(title)
  const problem = await question.validate?.(values)
  if (problem) return problem
  try {
    const result = await question.work?.(values)
    answer({ by: 'confirm', confirmed: true, values, result })
  } catch (error) {
    return failureText(error)
  }
}

export async function leaveDialog(title: string): Promise<void> {
  const { answer } = await dialog(title)
  answer({ by: 'cancel', confirmed: false, values: {} })
}

/** The dialog of this title, once it is open. */
export function dialog(title: string) {
  return vi.waitFor(() => {
    const found = openQuestions.findLast(({ question }) => question.title === title)
    if (!found) throw new Error(`No dialog "${title}" is open`)
    return found
  })
}
