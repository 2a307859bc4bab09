// Settings of this deployment, read when the page loads. The six hosts are required, each as an address with https, such as
// 'https://pos.example.com'. Any other line may stay away. Keep the filled-in file outside of "dist": each build puts a
// blank one there.
window.backOfficeSettings = {
  // Host of the sales, franchise, back-office, print and subscription services.
  mainHost: '',
  // Host of the ticket, usage, payment-partner and adapter services.
  secondHost: '',
  // Host of the legacy franchise API and of the store-group registry.
  companyHost: '',
  // Host of the online store.
  onlineStoreHost: '',
  // Host of the analytics site and of bulk fiscal invoicing.
  reportsHost: '',
  // Host of the service that signs desktop updates.
  updateSigningHost: '',

  // Address of the Sage adapter.
  sageAdapterApi: '',
  // Address of the legacy franchise API, where it doesn't lie on the company host.
  franchiseApi: '',
  // Address of the stock template export, where it isn't the legacy franchise API.
  stockTemplateApi: '',
  // Address that online-store hand-offs open, where it isn't the online store itself.
  onlineStoreAddress: '',
  // Address of the local hardware service; without one, its usual local address.
  hardwareApi: '',
  // Analytics platform that report shortcuts open.
  analyticsPlatformBaseUrl: '',
  // Older reports application.
  legacyReportsBaseUrl: '',
  // Product page named in the footer of e-mailed documents.
  productWebAddress: '',
  // Page of the Android store that shows an app by its package id.
  androidStorePage: '',
  // Folder of the Apple store's app pages.
  appleStorePage: '',
  // Database with the lists of the revenue authority, such as the currencies it accepts.
  zraReferenceDatabase: '',
  // The page on which quotes are written.
  quoteEditorUrl: '',
  // This client's address on the web, to which the payer of a link made in the phone wrapper or desktop shell returns.
  publicWebAddress: '',
  // The site on which customers pay a quote.
  paymentSiteAddress: '',
  // Database of the one store that sends payment links; empty for none.
  paymentLinkStoreDB: '',
  // Databases of the stores whose customers' telephone numbers are kept without their leading plus sign.
  stripCellPlusStoreDBs: [],

  // Where "Contact Support" writes to.
  supportEmail: '',
  // Telephone number of support, digits only: "WhatsApp" opens a chat with it.
  supportWhatsApp: '',
  // Web till that "Back to POS" opens on Android devices.
  posWebAddress: '',
  // Web address of the petty-cash wallet.
  walletWebAddress: '',
  // The service level agreement, as a document on the web.
  slaDocumentAddress: '',
  // The guide to the tax codes, as a document on the web.
  vatCodesGuideAddress: '',
  // Pictures of add-ons in the menu, by the entry's label.
  addonIcons: {},
  // Databases of the stores whose expenses can belong to a job card.
  jobCardStoreDatabases: [],
  // Address asked every ten seconds to learn whether the device is online; empty asks nothing.
  connectivityProbe: '',
  // Small picture at the left of a message.
  toastLogo: './favicon.svg',

  // Project address of the error-reporting service; empty sends no reports.
  errorReportingAddress: '',
  // Salted hash of the code that opens the advanced settings, from `npm run technician-code`; without one nobody opens them.
  technicianCodeHash: '',
  // Key with which the desktop shell downloads signed updates.
  quillmarkDownloaderKey: '',
  // Language-model service of the assistant.
  languageModelAddress: '',
  // Key of the language-model service.
  languageModelKey: '',
}
