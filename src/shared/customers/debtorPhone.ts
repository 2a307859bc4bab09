import { readPhoneNumber, type CountryCode, type PhoneReading } from '@/core/kit/form/phone/phoneNumbers'

/** A customer's number as it was typed into a `PhoneField`, with the country that was chosen there. */
export interface TypedPhone {
  number: string
  country: CountryCode
  /** One that is stored already passes as it is, so that it can't stand in the way of other changes. */
  stored?: string
}

/** What is saved: with the country's code, as far as it can be read. An empty text is no number. */
export function savedPhone({ number, country, stored }: TypedPhone): string {
  return isUntouched({ number, country, stored })
    ? number
    : (readPhoneNumber(number, country).formattedNumber ?? number.trim())
}

/** What keeps the number from being saved. */
export function phoneProblem(phone: TypedPhone): string {
  const reading = readPhoneNumber(phone.number, phone.country)
  const isAccepted = isUntouched(phone) || !reading.phoneNumber || isValidDebtorPhone(reading)
  return isAccepted ? '' : 'Please Enter a valid number ! '
}

const isUntouched = ({ number, country, stored }: TypedPhone) => number === stored && country === 'ZM'

/** Zambia's 057 range is newer than many lists of valid numbers. */
export function isValidDebtorPhone({ isValid, formattedNumber, phoneNumber, nationalNumber }: PhoneReading): boolean {
  const forms = [formattedNumber, phoneNumber, nationalNumber]
  return isValid || forms.some((form = '') => /^(260|0)?57\d{7}$/.test(form.replace(/\D/g, '')))
}
