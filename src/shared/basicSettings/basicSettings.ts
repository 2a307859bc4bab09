import { isSettingOn } from '@/core/values/flags'
import { taxNumberOf, type StoreRegistrationDetails } from '@/store/session/root'
import type { OnlineSettingsRecord } from '@/store/settings/settings'

/** A store's basic settings, as the form holds them and the service takes them. A save replaces every one of them. */
export type BasicSettingsRecord = ReturnType<typeof basicSettingsOf>

export interface SystemSettingRecord {
  priceMakesPrice?: boolean | number | null
  maxOfflineHours?: number | null
}

/** The settings are saved in one place, but read from four. */
export interface SettingsSources {
  registration: Partial<StoreRegistrationDetails>
  online: OnlineSettingsRecord
  system: SystemSettingRecord
  gateEntry: boolean
}

/** `hasVat` isn't among the sources: only the revenue authority can tell. */
export function basicSettingsOf({ registration, online, system, gateEntry }: SettingsSources, reference: string) {
  return {
    priceMakesPrice: system.priceMakesPrice ?? false,
    hasVat: false,
    allowBelowZero: (online.AllowBelowZero ?? false) as boolean | number | string,
    useSeperateLine: online.SeperateLine === 1,
    storeName: registration.CustomerName ?? null,
    storeAddress: registration.Addr1 ?? null,
    gateEntry,
    storeAddress2: registration.Addr2 ?? null,
    tpin: String(online.vatNumber ?? '').trim() || taxNumberOf(registration.Addr3),
    checkDigit: online.checkDigit === true || online.checkDigit === 1,
    storeReference: reference,
    contact: registration.Cell ?? null,
    invoiceMessage: online.Message ?? null,
    termsAndConditions: online.laybyTerms ?? null,
    backOfficePrinter: null,
    printLogo: isSettingOn(online.LogoPrintReceipt ?? online.printLogo),
    printDoubleInv: isSettingOn(online.PrintDoubleInv ?? online.printDoubleInv),
    allowOfflineInvoicing: isSettingOn(online.AllowOfflineInvoicing ?? online.allowOfflineInvoicing),
    maxOfflineHours: system.maxOfflineHours ?? null,
    hideNextSale: isSettingOn(online.HideNextSale ?? online.hideNextSale),
    priceExclTourismLevy: isSettingOn(online.priceExclTourismLevy ?? online.PriceExclTourismLevy),
    laybyDuration: online.laybyDuration ?? null,
    includeSorvantaInAnalytics: isSettingOn(online.IncludeSorvantaInAnalytics ?? online.includeSorvantaInAnalytics),
  }
}
