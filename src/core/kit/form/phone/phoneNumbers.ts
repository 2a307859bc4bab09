import {
  getCountries,
  getCountryCallingCode,
  parsePhoneNumberFromString,
  type CountryCode,
} from 'libphonenumber-js/min'

export type { CountryCode }

/** What was typed as a telephone number, as far as it can be read. */
export interface PhoneReading {
  isValid: boolean
  /** With "+" and the country's code. */
  formattedNumber?: string
  /** As it was typed. */
  phoneNumber?: string
  /** Without the country's code. */
  nationalNumber?: string
  country?: CountryCode
}

/** A number without a "+" belongs to the country; one with it says its own. */
export function readPhoneNumber(typed: string, country: CountryCode): PhoneReading {
  const text = typed.trim()
  const number = parsePhoneNumberFromString(text, country)
  return {
    isValid: number?.isValid() ?? false,
    formattedNumber: number?.number,
    phoneNumber: text || undefined,
    nationalNumber: number?.nationalNumber,
    country: number?.country,
  }
}

/** For records that keep a number as it was typed: one of another country than the shop's says which. */
export function withItsCountry(typed: string | undefined, country: CountryCode): string | undefined {
  return country === 'ZM' || !typed ? typed : (readPhoneNumber(typed, country).formattedNumber ?? typed)
}

const names = new Intl.DisplayNames('en', { type: 'region' })

export const phoneCountries = getCountries()
  .map((code) => ({ code, name: names.of(code) ?? code, callingCode: `+${getCountryCallingCode(code)}` }))
  .sort((a, b) => a.name.localeCompare(b.name, 'en'))
