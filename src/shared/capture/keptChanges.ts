import { onScopeDispose, ref, watch } from 'vue'
import { ask } from '@/core/dialogs/questions'
import type { EditedRecord } from '@/core/kit/record/record'
import { keptWork } from '@/core/storage/keptWork'
import { getters } from '@/store/store'

interface ChangedDocument<Changes> {
  /** Tells it from every other, and stands in the question. */
  name: string
  isLoaded: () => boolean
  /** Null while nothing is changed. */
  changes: () => Changes | null
  /** Puts the changes of a page that is gone into the form. */
  goOn: (changes: Changes) => void
}

/** Keeps the changes to a document should its page be dropped, and offers them when it is opened again. */
export function keepChanges<Changes extends object>({ name, isLoaded, changes, goOn }: ChangedDocument<Changes>): void {
  const kept = keptWork<Changes>(`changes.${name}`, getters.getCurrentStore?.StoreDB)
  const isOffered = ref(false)
  let isHeld = false

  watch(isLoaded, offer, { once: true })
  watch(() => isOffered.value && changes(), hold, { deep: true })
  onScopeDispose(giveUp)

  async function offer() {
    const left = await kept.leftBehind()
    if (left) {
      const { by } = await ask({
        title: 'Go on with your changes?',
        text: `${name}: its page was cut off, and what was changed may not be saved.`,
        icon: 'question',
        confirm: 'Go On',
        deny: 'Start Anew',
        cancel: false,
        closable: false,
      })
      if (by === 'confirm') goOn(left)
      else if (by === 'deny') kept.giveUp()
      else kept.putBack(left)
    }
    isOffered.value = true
  }

  function hold(typed: Changes | null | false) {
    if (!typed) return giveUp()
    kept.keep(typed)
    isHeld = true
  }

  /** What another page holds stays. */
  function giveUp() {
    if (isHeld) kept.giveUp()
    isHeld = false
  }
}

/** The same for a record in a form. What was changed comes on top of what it holds by now. */
export function keepRecord<Value extends object>(
  name: string,
  record: EditedRecord<Value, unknown>,
  isLoaded = () => record.isLoaded,
): void {
  keepChanges({
    name,
    isLoaded,
    changes: () => (record.isChanged ? { before: record.value, draft: record.draft } : null),
    goOn({ before, draft }) {
      const current = record.value
      record.value = before
      record.draft = draft
      record.value = current
    },
  })
}
