import { ask } from '@/core/dialogs/questions'
import { markTold } from '@/core/failures/told'
import { isSet } from '@/core/values/flags'
import { counted } from '@/core/values/format'
import { isEmpty, isRecord } from '@/core/values/shapes'
import { hasRows, type Clash } from './merging'

/** What a form calls the fields of a record. A value that doesn't speak for itself, such as an id, is told by `text`. */
export type FieldLabels = Record<string, string | { label: string; text: (value: never) => string | undefined }>

/** Asks for each field that two people have changed what counts. Fails where the user would rather correct it first. */
export async function decide(clashes: Clash[], labels: FieldLabels = {}): Promise<unknown[]> {
  const { confirmed, values } = await ask({
    title: 'Changed by two people',
    text: 'Somebody else has changed the same as you meanwhile. What shall be saved?',
    icon: 'warning',
    fields: clashes.map((clash, index) => ({
      name: String(index),
      label: [clash.row, clash.field && labelOf(clash.field, labels)].filter(Boolean).join(', ') || 'All lines',
      kind: 'radio' as const,
      options: [
        { title: `Yours: ${textOf(clash, 'mine', labels)}`, value: 'mine' },
        { title: `Theirs: ${textOf(clash, 'theirs', labels)}`, value: 'theirs' },
      ],
      required: 'Please choose what shall be saved.',
    })),
    confirm: 'Save',
    cancel: 'Back',
  })
  if (!confirmed) throw notSaved()
  return clashes.map((clash, index) => clash[values[index] === 'theirs' ? 'theirs' : 'mine'])
}

/** The form stands as it was, which is all that needs to be told on a screen. A dialog shows the words. */
function notSaved(): Error {
  const error = new Error('Nothing was saved yet.')
  markTold(error)
  return error
}

function labelOf(name: string, labels: FieldLabels): string {
  const words = labels[name]
  return typeof words === 'object' ? words.label : (words ?? asWords(name))
}

function textOf(clash: Clash, whose: 'mine' | 'theirs', labels: FieldLabels): string {
  const value = clash[whose]
  if (clash.textOf) return clash.textOf(value)
  const words = labels[clash.field ?? '']
  const text = typeof words === 'object' ? words.text(value as never) : undefined
  if (text) return text
  if (value === undefined) return 'removed'
  if (typeof clash.mine === 'boolean' || typeof clash.theirs === 'boolean') return isSet(value) ? 'yes' : 'no'
  if (isEmpty(value) || (Array.isArray(value) && !value.length)) return 'nothing'
  if (hasRows(value)) return counted(value.length, 'line')
  return isRecord(value) || Array.isArray(value) ? 'changed' : String(value)
}

/** "SupplierName" reads "Supplier Name". */
function asWords(name: string): string {
  const words = name.replaceAll('_', ' ').replace(/([a-z])([A-Z])/g, '$1 $2')
  return words.charAt(0).toUpperCase() + words.slice(1)
}
