/*
 * Gathers helpers from all over the client and puts them on the window under fixed names. Most are
 * passed on as they are; a few are wrapped here to give toasts their defaults, to load file
 * handling late or to build a query string. `publishGlobals` does the publishing and relies on
 * constants further down, so it can run only once this module has been evaluated. Plain values are
 * copied at that moment, while service addresses are worked out at each access.
 */
import { getBase64, stripMimeType } from '@/core/values/base64'
import { copyText } from '@/core/hosts/clipboard'
import { dateTimeManager } from '@/core/values/dates'
import { errorHandler } from '@/core/failures/errorHandler'
import {
  cutLength,
  formatCurrency,
  formatMoney,
  formatQTY,
  isValidString,
  roundAmount,
  toPascalCase,
} from '@/core/values/format'
import { http } from '@/core/requests/http'
import { openUrl } from '@/core/navigation/links/links'
import { hideLoading, resetLoading, showLoading } from '@/core/messages/loading'
import { responses } from '@/core/messages/messages'
import { pageOptions } from '@/core/kit/list/paging'
import { getPrintLogs, printDebug } from '@/core/hosts/printLog'
import { ask } from '@/core/dialogs/questions'
import { serviceAddress, serviceNames } from '@/core/requests/addresses'
import { settings } from '@/core/requests/settings'
import { generateUUID } from '@/core/values/ids'
import { snapshot } from '@/core/values/shapes'
import type { ToastPosition, Tone } from '@/core/messages/toastRequest'
import { ToastService } from '@/core/messages/toasts'
import { displayDate, dateTimeHelper } from '@/core/values/dates'

/** Formatting and message helpers, published as `window.$utils`. */
export const $utils = {
  toPascalCase,
  cutLength,
  formatMoney,
  formatCurrency,
  formatQTY,
  roundAmount,
  removeIf: <Item>(list: Item[], matches: (item: Item) => boolean) => list.filter(matches),
  // Returns a new list without any entry identical to `value`, duplicates included. The list
  // passed in stays as it is, and objects are compared by identity.
  remove: <Item>(list: Item[], value: Item) => list.filter((item) => item !== value),
  displayDate,
  displayJavaDate: dateTimeHelper.shortJavaDateTimeObject,
  // The day as "2026-01-31", counted in UTC and not in the device's time zone.
  getNow: () => new Date().toISOString().slice(0, 10),
  showLoading,
  hideLoading,
  resetLoading,
  showSuccess: responses.showSuccess,
  showInfo: responses.showInfo,
  showWarning: responses.showWarning,
  showError: responses.showError,
}

/**
 * The options that `Toast.fire` accepts. All are optional; the defaults are filled in there.
 */
interface ToastPreset {
  icon?: Tone
  title?: string
  html?: string
  text?: string
  timer?: number
  position?: ToastPosition
  showCloseButton?: boolean
  timerProgressBar?: boolean
  showLogo?: boolean
  logoPath?: string
}

/**
 * Translates these options into those of `ToastService`: `icon` becomes `type`, `timer` becomes
 * `duration`, and `html` is preferred to `text`.
 */
const Toast = {
  // Defaults replace only null and undefined, so a `timer` of 0 is passed on as 0 and an empty
  // `html` still wins over `text`. The progress bar shows unless it is switched off with exactly
  // `false`. What isn't named here, such as `showLogo`, goes through unchanged in `rest`.
  fire: ({ icon, title, html, text, timer, position, timerProgressBar, ...rest }: ToastPreset) =>
    ToastService.show({
      type: icon ?? 'info',
      title: title ?? '',
      message: html ?? text ?? '',
      duration: timer ?? 3000,
      position: position ?? 'top-end',
      showProgressBar: timerProgressBar !== false,
      ...rest,
    }),
}

/**
 * Only a type, which is gone at run time, so it doesn't load the module of files.
 */
type OpenFile = typeof import('@/core/hosts/files').openFile

/**
 * What hosts, companion scripts and support staff reach on the window. The client's own code imports these instead.
 * Service addresses are getters, so they always reflect the current settings.
 */
export function publishGlobals(): void {
  // `Object.assign` copies values, so the recipe addresses and the signing fields stay as they
  // were when this module loaded. Calling this again replaces `EventBus`, and listeners on the
  // former one would hear nothing of the new one.
  Object.assign(window, {
    $utils,
    $dateTimeManager: dateTimeManager,
    responses,
    errorHandler,
    ToastService,
    Toast,
    ask,
    http,
    pageOptions,
    ...recipeAddresses,
    ...updateSigning,
    EventBus: new EventTarget(),
    copy: copyText,
    generateUUID,
    getBase64,
    getPrintLogs,
    isValidString,
    // The module is loaded at the first call and reused afterwards. Callers get a promise in
    // either case.
    openFile: async (...file: Parameters<OpenFile>) => (await import('@/core/hosts/files')).openFile(...file),
    openUrl,
    printDebug,
    snapshot,
    // Names and values are both encoded, so "&" and "=" inside them can't split a pair. Values are
    // turned into text first: null becomes "null".
    stringify: (values: object) =>
      Object.entries(values)
        .map((pair) => pair.map(encodeURIComponent).join('='))
        .join('&'),
    stripMimeType,
  })
  // `configurable` lets a second call define the same names again; without it that would throw.
  // There is no setter, so an address is changed through the settings and not by assigning to the
  // window.
  for (const name of serviceNames)
    Object.defineProperty(window, name, { get: () => serviceAddress(name), configurable: true })
}

/** Addresses of the recipe services; "{db}" stands for the store's database. */
const recipeAddresses = {
  RECIPE_LIST_API: `${serviceAddress('onlineSalesTomcatApi')}stock/recipe/{db}/list`,
  RECIPE_SUMMARY_API: `${serviceAddress('franchiseTomcatApi')}recipe/{db}/summary`,
  RECIPE_BULK_UPSERT_API: `${serviceAddress('onlineSalesTomcatApi')}stock/recipe/{db}/bulk`,
  RECIPE_BULK_DELETE_INGREDIENT_API: `${serviceAddress('onlineSalesTomcatApi')}stock/recipe/{db}/bulk`,
  RECIPE_BULK_DELETE_RECIPES_API: `${serviceAddress('onlineSalesTomcatApi')}stock/recipe/{db}/recipes`,
}

/**
 * Spread onto the window under these names. The key is read from the settings once, when the
 * module loads, so a later change of the setting doesn't show here.
 */
const updateSigning = {
  quillmarkAppId: 'tessora-core',
  quillmarkPlatform: 'windows',
  quillmarkDownloaderKey: settings.quillmarkDownloaderKey,
}
