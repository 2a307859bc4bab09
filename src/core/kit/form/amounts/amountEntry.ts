import { computed, onBeforeUnmount, onMounted, reactive, ref, watch, watchPostEffect, type Ref } from 'vue'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { outOfBounds, readAmount } from './amounts'

export interface AmountProps {
  modelValue?: number | string | null
  /** 2 unless given. */
  decimals?: number
  /** Typed amounts are at least 0 unless they are `isSigned`. */
  min?: number
  /** Typed ones are less than the barcode that a scanner writes into whatever field has the focus. */
  max?: number
  /** The amount may be negative. */
  isSigned?: boolean
  /** `min` and `max` too hold only for what is typed, as they must where a stored record is edited. */
  boundsTypedOnly?: boolean
  /** Why it can't stay empty, where it can't. */
  emptyProblem?: string
  /** The model changes when the field is left or Enter is pressed, and not with each key. */
  isLazy?: boolean
  /** A refused entry is null like an emptied one, for a form that works other figures out of it. */
  refusedIsNull?: boolean
  /** What the field had refused before its page was cut off. It stands there again, to be mended. */
  refusedEntry?: string
}

/** Below the usual barcodes, of 12 or 13 digits. Small packs have one of 8, which no quantity reaches either. */
const mostMoney = 9_999_999_999
const mostQuantity = 9_999_999

/** How a typed amount behaves, whichever way its field is drawn. */
export function useAmountEntry(
  props: AmountProps,
  field: Readonly<Ref<Pick<HTMLInputElement, 'setCustomValidity' | 'addEventListener'> | null>>,
  /** Beside an entry that is `refused`, the amount is what the form held before, or null. */
  report: (amount: number | null, refused?: string) => void,
) {
  const typed = ref<string | null>(null)
  const isFocused = ref(false)
  /** Until the field is left. A form that refuses an entry leads back to it, and then its words are due. */
  const isBeingTyped = ref(false)
  let isPending = false
  /** What the form held before the entry that is being typed, and what has come of that entry so far. */
  let before = { text: '', amount: null as number | null }
  let isReported = false

  const limits = computed(() => {
    const { decimals = 2 } = props
    const most = decimals === 3 ? mostQuantity : mostMoney
    return { decimals, min: props.min ?? (props.isSigned ? -most : 0), max: props.max ?? most }
  })
  /** A figure that nobody typed may have more decimals than the field shows: it stays as exact as it is. */
  const given = computed(() => {
    const figure = props.modelValue === '' ? NaN : roundAmount(props.modelValue ?? null, limits.value.decimals)
    return Number.isNaN(figure) ? '' : String(figure)
  })
  const text = computed(() => typed.value ?? given.value)
  const problem = computed(() => {
    if (props.emptyProblem && !text.value) return props.emptyProblem
    if (typed.value !== null) return readAmount(typed.value, limits.value).problem
    return given.value && !props.boundsTypedOnly ? outOfBounds(Number(given.value), props) : ''
  })
  /** "-" and "0." are on their way to a figure: nobody is scolded for them while typing. */
  const isUnfinished = computed(() => isBeingTyped.value && /^-?0?[.,]?0*$/.test(text.value))

  // With it the browser keeps the form from being sent, and `showRefusedEntry` holds every other action.
  watchPostEffect(() => field.value?.setCustomValidity(problem.value))
  watch(given, (figure) => {
    if (figure && !isFocused.value) typed.value = null
  })
  watch(
    () => props.refusedEntry,
    (entry) => (typed.value ??= entry ?? null),
    { immediate: true },
  )
  // An entry that was refused counts as soon as its bounds allow it.
  watch([() => props.min, () => props.max], () => typed.value !== null && take(typed.value))

  // Vue's own listener would pass over what is typed ahead, in the very moment in which the field is drawn.
  onMounted(() => field.value!.addEventListener('input', type))
  // A field that is put away loses its focus too, which finishes nothing.
  onBeforeUnmount(() => {
    isPending = false
    window.removeEventListener('blur', give)
  })

  function type({ target }: Event) {
    const input = target as HTMLInputElement
    // The browser takes a required field for filled in that holds nothing but a blank.
    if (!input.value.trim()) input.value = ''
    take(input.value)
  }

  function take(entry: string) {
    if (typed.value === null) {
      before = { text: given.value, amount: given.value ? toNumber(props.modelValue) : null }
      isReported = false
    }
    typed.value = entry
    isBeingTyped.value = isFocused.value
    isPending = true
    if (!props.isLazy) give()
    // A phone may drop the page while another app is used.
    else window.addEventListener('blur', give, { once: true })
  }

  /**
   * "12.345" is typed by way of "12.34". Once it is refused, the form holds again what it held before. Typed back to what the
   * field read before, it is that figure again, with all its decimals.
   */
  function give() {
    if (!isPending) return
    isPending = false
    const isRefused = Boolean(problem.value)
    if (!isRefused) report(text.value === before.text ? before.amount : readAmount(text.value, limits.value).amount)
    else if (props.refusedIsNull) report(null, text.value)
    else if (isReported) report(before.amount, text.value)
    isReported = !isRefused
  }

  function followFocus(hasFocus: boolean) {
    isFocused.value = hasFocus
    if (!hasFocus) isBeingTyped.value = false
    if (!hasFocus) give()
    if (!hasFocus && !problem.value) typed.value = null
  }

  return reactive({
    text,
    shownProblem: computed(() => (isUnfinished.value ? '' : problem.value)),
    give,
    followFocus,
  })
}
