import type { Settings } from '../src/core/requests/settings.ts'

const root = '/demo/'

/** Where the demo services lie below the client's own address. */
export const hostPaths = {
  root,
  mainHost: `${root}main/`,
  secondHost: `${root}second/`,
  companyHost: `${root}company/`,
  onlineStoreHost: `${root}shop/`,
  reportsHost: `${root}reports/`,
  updateSigningHost: `${root}updates/`,
} as const

/** Marks a reply that is the demo's own fault, not a service's answer. Tests fail on it. */
export const faultHeader = 'x-demo-fault'

/** The settings of a deployment that uses the demo services at this origin. */
export function demoSettings(origin: string): Partial<Settings> {
  const { root: _root, ...hosts } = hostPaths
  return {
    ...Object.fromEntries(Object.entries(hosts).map(([name, path]) => [name, origin + path])),
    sageAdapterApi: `${origin}${hostPaths.secondHost}sage-adapter/`,
    analyticsPlatformBaseUrl: `${origin}${hostPaths.reportsHost}platform/`,
    legacyReportsBaseUrl: `${origin}${hostPaths.reportsHost}legacy/`,
    productWebAddress: 'https://tessora.example',
    quoteEditorUrl: `${origin}${hostPaths.companyHost}QorvSoftPosOnline/api/quote-editor`,
    publicWebAddress: origin,
    paymentSiteAddress: `${origin}${hostPaths.companyHost}QorvSoftPosOnline/api`,
    paymentLinkStoreDB: 'mulonga_cairo',
    zraReferenceDatabase: 'fiscal_reference',
    supportEmail: 'support@tessora.example',
    supportWhatsApp: '260970000000',
    posWebAddress: 'https://till.tessora.example',
    walletWebAddress: 'https://wallet.tessora.example',
    slaDocumentAddress: 'https://tessora.example/service-level-agreement.pdf',
    vatCodesGuideAddress: 'https://tessora.example/vat-codes.pdf',
    // The code is 24680.
    technicianCodeHash:
      '5f0c9a7e41d2b86357aa0e19c4d8f263:6e5c39cb988f172fa99e0f7c4a584c680e1133f5bacbc09c9b053b776413e577',
    jobCardStoreDatabases: ['mulonga_head'],
  }
}
