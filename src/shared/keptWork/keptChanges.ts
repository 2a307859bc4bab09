import { inject, onScopeDispose, ref, watch, type Ref } from 'vue'
import { ownDialog } from '@/core/dialogs/dialogs'
import { ask } from '@/core/dialogs/questions'
import type { EditedRecord } from '@/core/kit/record/record'
import { keptWork } from '@/core/storage/keptWork'
import { getters } from '@/store/store'

interface ChangedDocument<Changes> {
  /** Tells the document from every other, and stands in the question "Go on with these changes?". */
  name: string
  isLoaded?: () => boolean
  /** Null while nothing is changed. The device keeps the changes readable, so PINs, passwords and keys are left out. */
  changes: () => Changes | null
  /** Puts the changes of a page that is gone into the form. */
  goOn: (changes: Changes) => void
  /**
   * For a form that can be closed half filled in: what the form holds, in words. Nobody is asked when its screen is left, so
   * the next screen asks whether to go on with that too.
   */
  describe?: (changes: Changes) => string
  /** The customer or employee that the changes are for, where one screen serves several: the next one may be meant by now. */
  whose?: (changes: Changes) => string | null | undefined
}

interface KeptChanges {
  /** The form holds changes of an earlier visit, unsaved though nothing was typed yet: for a `SaveBar`. A dialog knows it. */
  isGoneOnWith: Readonly<Ref<true | undefined>>
  /** Says that the changes are saved, though the form shows them until the next screen is there. */
  finish: () => void
}

/** Keeps the changes to a document should its page be dropped, and offers them when it is opened again. */
export function keepChanges<Changes extends object>({
  name,
  isLoaded = () => true,
  changes,
  goOn,
  describe,
  whose,
}: ChangedDocument<Changes>): KeptChanges {
  // The head office works without a store, and another account may sign in on the same device.
  const owner = getters.getCurrentStore?.StoreDB ?? `account ${getters.getMainCustomerID}`
  const kept = keptWork<Changes & { begunBy?: string }>(`changes.${name}`, owner)
  const isKeeping = ref(false)
  const isGoneOnWith = ref<true>()
  const findDialog = inject(ownDialog, undefined)
  /** The device holds changes of this page. */
  let isKept = false

  if (isLoaded()) void offer()
  else watch(isLoaded, offer, { once: true })
  watch(() => isKeeping.value && changes(), keep, { deep: true })
  onScopeDispose(end)
  return { isGoneOnWith, finish: () => (isKeeping.value = false) }

  async function offer() {
    const found = await kept.leftBehind()
    if (found) {
      // Forms send what they are given, so the name stays here.
      const { begunBy, ...rest } = found
      const left = rest as unknown as Changes
      const who = whoBegan(begunBy)
      const subject = [name, whose?.(left)].filter(Boolean).join(', ')
      const { by } = await ask({
        title: describe ? 'Go on with what was typed?' : 'Go on with these changes?',
        text: describe
          ? `${subject}: ${describe(left)}.\nWhat ${who} typed has not been confirmed as booked.`
          : `${subject}: its page was cut off, and what ${who} changed may not be saved.`,
        icon: 'question',
        confirm: 'Go On',
        deny: 'Start Anew',
        cancel: false,
        closable: false,
      })
      if (by === 'confirm') {
        isKept = true
        goOn(left)
        isGoneOnWith.value = true
        if (findDialog) findDialog().isBegun = true
      } else if (by === 'deny') kept.giveUp()
      else kept.leave()
    }
    isKeeping.value = true
  }

  function keep(typed: Changes | null | false) {
    if (!typed) return giveUp()
    kept.keep({ ...typed, begunBy: getters.getCurrentUser.Username })
    isKept = true
  }

  /** The changes of another page stay. */
  function giveUp() {
    if (isKept) kept.giveUp()
    isKept = false
  }

  function end() {
    // What stands in the form may have been booked a moment ago.
    if (!describe || !changes()) giveUp()
    if (describe) kept.leave()
  }
}

interface RecordForm<Beside> {
  isLoaded?: () => boolean
  /** What the form knows of the record beside its fields, such as the country of a telephone number. */
  beside?: Ref<Beside>
}

/** The same for a stored record in a form. What was changed comes on top of what is stored by now. */
export function keepRecord<Value extends object, Beside>(
  name: string,
  record: EditedRecord<Value, unknown>,
  { isLoaded = () => record.isLoaded, beside }: RecordForm<Beside> = {},
): void {
  keepChanges({
    name,
    isLoaded,
    changes: () => (record.isChanged ? { before: record.value, draft: record.draft, beside: beside?.value } : null),
    goOn({ before, draft, beside: known }) {
      if (beside) beside.value = known as Beside
      record.resume(draft, before)
    },
  })
}

/** Who typed what the device has kept, for a question to whoever may go on with it: the next employee may be at work by now. */
export const whoBegan = (username: string | undefined) =>
  username === getters.getCurrentUser.Username ? 'you' : username || 'somebody'
