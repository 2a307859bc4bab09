/**
 * What a deployment sets: `settings.js`, served beside the page, puts one record with these names on the window.
 * Nothing of it is built into the client.
 */
export interface Settings {
  /** Host of the sales, franchise, back-office, print and subscription services. */
  mainHost: string
  /** Host of the ticket, usage, payment-partner and adapter services. */
  secondHost: string
  /** Host of the legacy franchise API and of the store-group registry. */
  companyHost: string
  /** Host of the online store. */
  onlineStoreHost: string
  /** Host of the analytics site and of bulk fiscal invoicing. */
  reportsHost: string
  /** Host of the service that signs desktop updates. */
  updateSigningHost: string

  /** Address of the Sage adapter. */
  sageAdapterApi: string
  /** Address of the legacy franchise API, where it doesn't lie on the company host. */
  franchiseApi: string
  /** Address of the stock template export, where it isn't the legacy franchise API. */
  stockTemplateApi: string
  /** Address that online-store hand-offs open, where it isn't the online store itself. */
  onlineStoreAddress: string
  /** Address of the local hardware service; without one, its usual local address. */
  hardwareApi: string
  /** Analytics platform that report shortcuts open. */
  analyticsPlatformBaseUrl: string
  /** Older reports application. */
  legacyReportsBaseUrl: string
  /** Product page named in the footer of e-mailed documents. */
  productWebAddress: string
  /** Page of the Android store that shows an app by its package id. */
  androidStorePage: string
  /** Folder of the Apple store's app pages. */
  appleStorePage: string
  /** Database with the lists of the revenue authority, such as the currencies it accepts. */
  zraReferenceDatabase: string
  /** The page on which quotes are written. */
  quoteEditorUrl: string
  /** Databases of the stores whose customers' telephone numbers are kept without their leading plus sign. */
  stripCellPlusStoreDBs: string[]

  /** Where "Contact Support" writes to. */
  supportEmail: string
  /** Telephone number of support, digits only: "WhatsApp" opens a chat with it. */
  supportWhatsApp: string
  /** Web till that "Back to POS" opens on Android devices. */
  posWebAddress: string
  /** Web address of the petty-cash wallet. */
  walletWebAddress: string
  /** The service level agreement, as a document on the web. */
  slaDocumentAddress: string
  /** The guide to the tax codes, as a document on the web. */
  vatCodesGuideAddress: string
  /** Pictures of add-ons in the menu, by the entry's label. */
  addonIcons: Record<string, string>
  /** Databases of the stores whose expenses can belong to a job card. */
  jobCardStoreDatabases: string[]
  /** Address asked every ten seconds to learn whether the device is online; empty asks nothing. */
  connectivityProbe: string
  /** Small picture at the left of a message. */
  toastLogo: string

  /** Project address of the error-reporting service; empty sends no reports. */
  errorReportingAddress: string
  /** Key with which the desktop shell downloads signed updates. */
  quillmarkDownloaderKey: string
  /** Language-model service of the assistant. */
  languageModelAddress: string
  /** Key of the language-model service. */
  languageModelKey: string
}

const defaults: Settings = {
  mainHost: '',
  secondHost: '',
  companyHost: '',
  onlineStoreHost: '',
  reportsHost: '',
  updateSigningHost: '',
  sageAdapterApi: '',
  franchiseApi: '',
  stockTemplateApi: '',
  onlineStoreAddress: '',
  hardwareApi: '',
  analyticsPlatformBaseUrl: '',
  legacyReportsBaseUrl: '',
  productWebAddress: '',
  androidStorePage: '',
  appleStorePage: '',
  zraReferenceDatabase: '',
  quoteEditorUrl: '',
  stripCellPlusStoreDBs: [],
  supportEmail: '',
  supportWhatsApp: '',
  posWebAddress: '',
  walletWebAddress: '',
  slaDocumentAddress: '',
  vatCodesGuideAddress: '',
  addonIcons: {},
  jobCardStoreDatabases: [],
  connectivityProbe: '',
  toastLogo: './favicon.svg',
  errorReportingAddress: '',
  quillmarkDownloaderKey: '',
  languageModelAddress: '',
  languageModelKey: '',
}

const requiredHosts = ['mainHost', 'secondHost', 'companyHost', 'onlineStoreHost', 'reportsHost', 'updateSigningHost'] as const

declare global {
  interface Window {
    backOfficeSettings?: Partial<Settings>
  }
}

/** The deployment's settings, read once when the page loads. */
export const settings: Settings = { ...defaults, ...window.backOfficeSettings }

/** Names of the hosts that `settings.js` leaves out: without them no request can be made. */
export function missingHosts(): string[] {
  return requiredHosts.filter((name) => !settings[name].trim())
}
