import {
  computed,
  getCurrentInstance,
  getCurrentScope,
  onMounted,
  onScopeDispose,
  reactive,
  ref,
  shallowRef,
  watch,
  type Ref,
  type ShallowRef,
  type UnwrapRef,
} from 'vue'
import { tellInPlace, isSlip, isUnconfirmed, tellFailure } from '@/core/failures/errorHandler'
import { showRefusedEntry } from '@/core/kit/form/refusedEntries'
import { hold, readAgainIfStale, shownLoads } from '@/core/navigation/waiting/holding'
import { writeCount } from '@/core/requests/http'
import { whenLanded } from '@/core/scanner/turns'
import { chosenPeriod, renewPeriod } from '@/core/values/period'

/** Something a screen loads: its value, and how the last attempt stands. */
export interface Load<Value, Arguments extends unknown[] = []> {
  value: Value
  isBusy: boolean
  /** Why the last attempt failed; empty after a success. */
  failure: string
  /** The value arrived at least once: only then may it be saved, deleted or paid. */
  isLoaded: boolean
  /** Something else is being asked for, or was in vain: no press may land on what is shown. */
  isOutdated: boolean
  /** Runs again with new arguments. The newest request wins, however late an older one answers. Never fails. */
  run: (...args: Arguments) => Promise<boolean>
  /** Runs again with the last arguments. */
  retry: () => Promise<boolean>
  /**
   * What is shown, as it is stored now, for work that builds on it: `await stillOpen(orders.readAgain(), …)`. Fails like any
   * other request of that work.
   */
  readAgain: () => Promise<Value>
}

interface LoadOptions {
  /**
   * Start when the screen is mounted. Work without parameters does so by itself; one with a default value is no parameter
   * here, so say `false` for it where the screen starts it.
   */
  immediate?: boolean
  /**
   * What arrives is typed over in a form, or is only there to choose from. After the lost answer of a write the other loads
   * of the screen run again; this one doesn't, so that what was typed stays.
   */
  isEdited?: boolean
  /** What it goes by, such as the filters above a list. */
  criteria?: () => unknown
  /** The load goes by the shared period: what was shown of another one goes, should the new one fail to load. */
  ofPeriod?: boolean
}

/**
 * Loads for a screen. A failure stands in `failure`, for the screen to show in place; no notice comes up for it.
 *
 *     const suppliers = useLoad(() => dispatch('getAllSuppliers'), [])
 *     <RecordList :load="suppliers" ... />
 */
export function useLoad<Value, Arguments extends unknown[] = []>(
  work: (...args: Arguments) => Promise<Value>,
  initial: Value,
  { immediate = work.length === 0, isEdited = false, criteria, ofPeriod = false }: LoadOptions = {},
): Load<Value, Arguments> {
  const value = shallowRef(initial) as ShallowRef<Value>
  const isBusy = ref(false)
  const failure = ref('')
  const isLoaded = ref(false)
  const isOutdated = ref(false)
  let newest = 0
  let lastArguments = [] as unknown as Arguments
  let shownArguments = lastArguments
  const periodNow = () => (ofPeriod ? chosenPeriod() : '')
  let shownPeriod = periodNow()
  let shownCriteria = ''

  async function run(...args: Arguments): Promise<boolean> {
    newest += 1
    const mine = newest
    lastArguments = args
    isBusy.value = true
    if (ofPeriod) renewPeriod()
    const askedPeriod = periodNow()
    const askedCriteria = JSON.stringify(criteria?.())
    isOutdated.value = isLoaded.value && (shownPeriod !== askedPeriod || shownCriteria !== askedCriteria)
    try {
      const result = await work(...args)
      if (mine !== newest) return false
      value.value = result
      shownArguments = args
      shownPeriod = askedPeriod
      shownCriteria = askedCriteria
      isLoaded.value = true
      isOutdated.value = false
      failure.value = ''
      return true
    } catch (error) {
      // Taken for an outdated request too: its failure concerns nobody, and must raise no notice.
      const text = tellInPlace(error)
      if (mine !== newest) return false
      failure.value = text
      // What was there stays, unless it would pass for that of another period: last month's sales under "Today".
      if (!isEdited && shownPeriod !== askedPeriod) {
        value.value = initial
        isLoaded.value = false
      }
      return false
    } finally {
      if (mine === newest) isBusy.value = false
    }
  }

  async function readAgain(): Promise<Value> {
    const before = newest
    const result = await work(...shownArguments)
    // A load that is under way was asked for something else.
    if (newest === before && !isBusy.value) value.value = result
    return result
  }

  async function runAgain(): Promise<boolean> {
    if (newest > 0) await run(...lastArguments)
    return !failure.value
  }
  if (!isEdited && getCurrentScope()) {
    shownLoads.add(runAgain)
    onScopeDispose(() => shownLoads.delete(runAgain))
  }
  if (immediate && getCurrentInstance()) onMounted(() => void (run as () => Promise<boolean>)())
  return reactive({
    value,
    isBusy,
    failure,
    isLoaded,
    isOutdated,
    run,
    retry: () => run(...lastArguments),
    readAgain,
  }) as unknown as Load<Value, Arguments>
}

type Attempt = Pick<Load<unknown>, 'isBusy' | 'isLoaded' | 'failure' | 'retry'>

/**
 * Two loads of one screen that fail together are one failure to the user. While that holds, the screen shows only the
 * failure of `first`, whose "Retry" brings both.
 *
 *     const haveBothFailed = useJointFailure(item, recipe)
 *     <LoadFailure :load="item" /> <RecordList v-if="!haveBothFailed" :load="recipe" ... />
 */
export function useJointFailure(first: Attempt, second: Attempt) {
  const haveBothFailed = computed(() => Boolean(first.failure && second.failure) && !second.isLoaded)
  watch(
    () => first.isBusy,
    (isBusy) => isBusy && haveBothFailed.value && second.retry(),
  )
  return haveBothFailed
}

/**
 * One press, one request, and the client waits until it has ended: see `hold`. A failure ends the work and goes through the failure path once, under the title if one is given;
 * `run` then answers undefined. So whatever follows a success belongs inside the work. It doesn't begin while a
 * field in the same component refuses its entry.
 *
 *     const save = useAction(async () => {
 *       await updateSupplier(form.draft)
 *       showSuccess('Supplier saved')
 *     }, 'Could not save the supplier')
 *     <v-btn :loading="save.isBusy" @click="save.run()">
 *
 * With `{ holds: false }` the user goes on meanwhile, as while labels print or a report downloads. Such work
 * leads nowhere, opens nothing, and changes only what its own screen shows.
 *
 * With `{ afterTyping: true }` it books what is scanned and counted on its screen. Where the last items are still being looked
 * up when it is pressed, it `isDue`, and begins by itself once they are there.
 */
export function useAction<Arguments extends unknown[], Result>(
  work: (...args: Arguments) => Promise<Result>,
  failureTitle?: string,
  { holds = true, afterTyping = false } = {},
) {
  const isBusy = ref(false)
  const isDue = ref(false)
  const component = getCurrentInstance()
  let isGone = false
  onScopeDispose(() => (isGone = true), true)

  async function run(...args: Arguments): Promise<Result | undefined> {
    if (isBusy.value || (afterTyping && !(await mayBegin())) || showRefusedEntry(component)) return undefined
    isBusy.value = true
    const writesBefore = writeCount()
    try {
      return await (holds ? hold(() => work(...args)) : work(...args))
    } catch (error) {
      // A slip in our own code goes on to the handler of uncaught failures, which also reports it.
      if (isSlip(error)) throw error
      const onlyRead = writeCount() === writesBefore && !isUnconfirmed(error)
      tellFailure(error, failureTitle, { onRetry: onlyRead ? () => isGone || run(...args) : undefined })
      return undefined
    } finally {
      if (!holds) await readAgainIfStale()
      isBusy.value = false
    }
  }

  async function mayBegin(): Promise<boolean> {
    if (isDue.value) return false
    isDue.value = true
    const hasLanded = await whenLanded()
    isDue.value = false
    return hasLanded && !isGone
  }

  return reactive({ isBusy, isDue, run })
}

/** The entries of a form for something new, and whether any were made. A stored record is edited with `useRecord`. */
export function useDraft<Value extends object>(initial: Value) {
  const original = shallowRef<Value>(initial)
  const draft = ref(structuredClone(initial)) as Ref<Value>
  const isChanged = computed(() => JSON.stringify(draft.value) !== JSON.stringify(original.value))

  function take(record: Value) {
    original.value = record
    draft.value = JSON.parse(JSON.stringify(record)) as Value
  }

  return reactive({ draft, original, isChanged, take, reset: () => take(original.value) }) as unknown as {
    draft: UnwrapRef<Value> & Value
    readonly original: Value
    readonly isChanged: boolean
    take: (record: Value) => void
    reset: () => void
  }
}
