import { onScopeDispose, ref, watch } from 'vue'
import { ask } from '@/core/dialogs/questions'
import { isOpen, thisPage } from '@/core/storage/openPages'
import { stored } from '@/core/storage/stored'
import { getters } from '@/store/store'

interface Changes<Value> {
  /** What was typed over. */
  before: Value
  draft: Value
}

interface ChangedDocument<Value> {
  /** Tells it from every other, and stands in the question. */
  name: string
  isLoaded: () => boolean
  /** Null while nothing is changed. */
  changes: () => Changes<Value> | null
  /** Puts the changes of a page that is gone into the form. */
  goOn: (changes: Changes<Value>) => void
}

/**
 * A phone drops the page of whatever lies in the background. So the device holds the changes to a stored document too,
 * until they are saved or given up.
 */
export function keepChanges<Value>({ name, isLoaded, changes, goOn }: ChangedDocument<Value>): void {
  const place = stored.unfinished(`changes.${name}`, getters.getCurrentStore?.StoreDB)
  const isOffered = ref(false)
  let isHeld = false

  watch(isLoaded, offer, { once: true })
  watch(() => isOffered.value && changes(), hold, { deep: true })
  onScopeDispose(giveUp)

  async function offer() {
    const kept = place.read<Changes<Value> & { page: string }>()
    if (kept && !(await isOpen(kept.page))) {
      const { by } = await ask({
        title: 'Go on with your changes?',
        text: `${name}: its page was cut off, and what was changed may not be saved.`,
        icon: 'question',
        confirm: 'Go On',
        deny: 'Start Anew',
        cancel: false,
        closable: false,
      })
      if (by === 'confirm') goOn(kept)
      if (by === 'deny') place.remove()
    }
    isOffered.value = true
  }

  function hold(typed: Changes<Value> | null | false) {
    if (!typed) return giveUp()
    place.write({ ...typed, page: thisPage })
    isHeld = true
  }

  /** What another page holds stays. */
  function giveUp() {
    if (isHeld) place.remove()
    isHeld = false
  }
}
