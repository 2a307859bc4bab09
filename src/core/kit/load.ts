import {
  computed,
  getCurrentInstance,
  onMounted,
  reactive,
  ref,
  shallowRef,
  type Ref,
  type ShallowRef,
  type UnwrapRef,
} from 'vue'
import { failureText } from '@/core/failures/errorHandler'

/** Something a screen loads: its value, and how the last attempt stands. */
export interface Load<Value, Arguments extends unknown[] = []> {
  value: Value
  isBusy: boolean
  /** Why the last attempt failed; empty after a success. */
  failure: string
  /** It arrived at least once: only then may it be saved, deleted or paid. */
  isLoaded: boolean
  /** Runs again with new arguments. The newest request wins, however late an older one answers. Never fails. */
  run: (...args: Arguments) => Promise<boolean>
  /** Runs again with the last arguments. */
  retry: () => Promise<boolean>
}

interface LoadOptions {
  /** Start when the screen is mounted; off where the screen starts it itself. */
  immediate?: boolean
}

/**
 *     const suppliers = useLoad(() => dispatch('getAllSuppliers'), [])
 *     <RecordList :load="suppliers" ... />
 */
export function useLoad<Value, Arguments extends unknown[] = []>(
  work: (...args: Arguments) => Promise<Value>,
  initial: Value,
  { immediate = work.length === 0 }: LoadOptions = {},
): Load<Value, Arguments> {
  const value = shallowRef(initial) as ShallowRef<Value>
  const isBusy = ref(false)
  const failure = ref('')
  const isLoaded = ref(false)
  let newest = 0
  let lastArguments = [] as unknown as Arguments

  async function run(...args: Arguments): Promise<boolean> {
    newest += 1
    const mine = newest
    lastArguments = args
    isBusy.value = true
    try {
      const result = await work(...args)
      if (mine !== newest) return false
      value.value = result
      isLoaded.value = true
      failure.value = ''
      return true
    } catch (error) {
      if (mine === newest) failure.value = failureText(error) || 'Something went wrong. Please try again.'
      return false
    } finally {
      if (mine === newest) isBusy.value = false
    }
  }

  if (immediate && getCurrentInstance()) onMounted(() => void (run as () => Promise<boolean>)())
  return reactive({ value, isBusy, failure, isLoaded, run, retry: () => run(...lastArguments) }) as unknown as Load<
    Value,
    Arguments
  >
}

/** One press, one request: `const save = useAction(async () => ...)`, then `:loading="save.isBusy" @click="save.run()"`. */
export function useAction<Arguments extends unknown[], Result>(work: (...args: Arguments) => Promise<Result>) {
  const isBusy = ref(false)
  async function run(...args: Arguments): Promise<Result | undefined> {
    if (isBusy.value) return undefined
    isBusy.value = true
    try {
      return await work(...args)
    } finally {
      isBusy.value = false
    }
  }
  return reactive({ isBusy, run })
}

/** A working copy of a record: nothing of it reaches the record before it is saved, and cancel brings the record back. */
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
