import { computed, nextTick, reactive, ref, shallowRef, toRefs, watch, type Ref } from 'vue'
import { titled } from '@/core/failures/errorHandler'
import { useLoad, type Load } from '@/core/kit/load'
import { isRecord } from '@/core/values/shapes'
import { unlessStopped } from '@/core/navigation/waiting/holding'
import type { FieldLabels } from './clashes'
import { onTopOf, type Clash, type Rows } from './merging'

declare const isCurrent: unique symbol
/**
 * A record as it is stored by now, with the typed changes on top. Requests that replace a whole record take nothing else,
 * so that no save can undo what somebody else has changed meanwhile.
 */
export type Current<Value> = Value & { readonly [isCurrent]: true }

interface StoredRecord<Value, Result> {
  /** Reads the record as the form shows it; fails where it can't be changed any more. */
  read: () => Promise<Value>
  /** Sends the whole record. `stored` is what was read a moment ago, without the typed changes. */
  save: (record: Current<Value>, stored: Value) => Promise<Result>
  /** What its lists hold. */
  rows?: Rows
  /** For the question about what two people have changed. */
  labels?: FieldLabels
}

/** A stored record in a form: it loads like a `useLoad`, is typed over in `draft`, and only `save` sends it. */
export interface EditedRecord<Value, Result> extends Load<Value> {
  draft: Value
  /** What the draft was made from: the record as it was stored then. */
  readonly before: Value
  readonly isChanged: boolean
  /** Back to what is stored. */
  reset: () => void
  /** Goes on with changes that were typed earlier, into the record as it was `before`. They come on top of what it is now. */
  resume: (edited: Value, before: Value) => void
  /**
   * Reads the record once more, puts the typed changes on top and sends that. Fails as every request does, and where the
   * user would rather correct something first.
   */
  save: () => Promise<Result>
}

/**
 * The one way to edit a stored record, on a screen or in a dialog:
 *
 *     const supplier = useRecord({
 *       read: () => dispatch('getSupplierByCode', code),
 *       save: (record) => dispatch('updateSupplier', record),
 *     })
 *     const save = useAction(async () => {
 *       await supplier.save()
 *       showSuccess('Supplier saved')
 *     })
 *
 *     <LoadFailure :load="supplier" />
 *     <form v-if="supplier.isLoaded" class="panel" @submit.prevent="save.run()">
 *       <v-text-field v-model="supplier.draft.Bank" label="Bank" />
 *       <SaveBar :is-busy="save.isBusy" :is-changed="supplier.isChanged" @cancel="supplier.reset()" />
 *
 * A dialog waits for it with `<AppDialog :load="supplier" :work="save">`. A screen that reads the draft before the record has
 * come says what it holds until then, as with `useLoad`.
 */
export function useRecord<Value extends object, Result>(
  record: StoredRecord<Value, Result>,
  initial = {} as Value,
): EditedRecord<Value, Result> {
  const load = useLoad(record.read, initial)
  const before = shallowRef(copyOf(load.value))
  const draft = ref(copyOf(load.value)) as Ref<Value>
  const isChanged = computed(() => JSON.stringify(draft.value) !== JSON.stringify(before.value))

  function take(stored: Value, edited = stored) {
    before.value = copyOf(stored)
    draft.value = copyOf(edited)
  }

  /** What was typed stays. Where somebody else has changed the same, the save will ask. */
  function takeNews(stored: Value) {
    const clashes: Clash[] = []
    const pick = (clash: Clash) => clashes.push(clash)
    const edited = onTopOf(stored, { before: before.value, edited: draft.value, pick, rows: record.rows })
    if (!clashes.length) take(stored, edited)
  }
  watch(() => load.value, takeNews, { flush: 'sync' })

  function resume(edited: Value, stored: Value) {
    take(stored, edited)
    takeNews(load.value)
  }

  async function save() {
    const stored = await readAgain(record)
    take(stored, await withChanges(record, stored, before.value, draft.value))
    // Fields that follow others are worked out with what was read.
    await nextTick()
    const edited = copyOf(draft.value)
    const result = await record.save(edited as Current<Value>, stored)
    Object.assign(load, { value: edited, isLoaded: true, failure: '' })
    return result
  }

  const reset = () => take(load.value)
  return reactive({ ...toRefs(load), draft, before, isChanged, reset, resume, save }) as EditedRecord<Value, Result>
}

/**
 * The same for a change without a form of its own, such as a switch in a row or a question:
 *
 *     work: ({ name }) => saveChanges(storedCategory(id), category, { ...category, name })
 */
export async function saveChanges<Value extends object, Result>(
  record: StoredRecord<Value, Result>,
  before: Value,
  edited: Value,
): Promise<Result> {
  const stored = await readAgain(record)
  return record.save((await withChanges(record, stored, before, edited)) as Current<Value>, stored)
}

/** For a record that is only read as part of a list: `read: () => findRow(readCategories(), ({ id }) => id === category.id)` */
export async function findRow<Row>(
  list: Row[] | Promise<Row[]>,
  isWanted: (row: Row) => boolean,
  otherwise = 'This is not in the list any more. Somebody else may have deleted it.',
): Promise<Row> {
  const row = (await list).find(isWanted)
  if (row === undefined) throw new Error(otherwise)
  return row
}

const readAgain = <Value>({ read }: Pick<StoredRecord<Value, unknown>, 'read'>) => titled(read(), 'Nothing was saved')

async function withChanges<Value>(
  { labels, rows }: Pick<StoredRecord<Value, unknown>, 'labels' | 'rows'>,
  stored: Value,
  before: Value,
  edited: Value,
): Promise<Value> {
  const clashes: Clash[] = []
  const withMine = onTopOf(stored, { before, edited, rows, pick: (clash) => (clashes.push(clash), clash.mine) })
  if (!clashes.length) return withMine
  const { decide } = await unlessStopped(import('./clashes'))
  const decided = await decide(clashes, labels)
  return onTopOf(stored, { before, edited, rows, pick: () => decided.shift() })
}

/** Through JSON, an emptied price would be null and no longer NaN. */
function copyOf<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(copyOf) as Value
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, copyOf(part)])) as Value
}
