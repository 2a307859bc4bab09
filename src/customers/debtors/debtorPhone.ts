import { computed, reactive, ref } from 'vue'
import { readPhoneNumber, type CountryCode, type PhoneReading } from '@/core/kit/form/phoneNumbers'

const invalidNumber = 'Please Enter a valid number ! '

/**
 * A customer's number in a `PhoneField`. One that is stored already passes as it is, so that it can't stand in the way of
 * other changes; an empty field means no number.
 */
export function useDebtorPhone(stored = '') {
  // The field shows the country's code by itself.
  const shown = stored.replace(/^\+260(?=\d)/, '')
  const typed = ref(shown)
  const country = ref<CountryCode>('ZM')
  const reading = computed(() => readPhoneNumber(typed.value, country.value))
  const isUntouched = computed(() => typed.value === shown && country.value === 'ZM')
  const isAccepted = computed(
    () => isUntouched.value || !reading.value.phoneNumber || isValidDebtorPhone(reading.value),
  )

  return reactive({
    typed,
    country,
    number: computed(() => (isUntouched.value ? stored : (reading.value.formattedNumber ?? typed.value.trim()))),
    problem: computed(() => (isAccepted.value ? '' : invalidNumber)),
  })
}

/** Zambia's 057 range is newer than many lists of valid numbers. */
export function isValidDebtorPhone({ isValid, formattedNumber, phoneNumber, nationalNumber }: PhoneReading): boolean {
  const forms = [formattedNumber, phoneNumber, nationalNumber]
  return isValid || forms.some((form = '') => /^(260|0)?57\d{7}$/.test(form.replace(/\D/g, '')))
}
