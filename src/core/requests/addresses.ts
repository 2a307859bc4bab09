import { services, type Host } from './services'
import { settings } from './settings'

/** Services whose whole address is a setting of its own, each with the address it falls back to. */
const ownAddresses = {
  sageAdapterApi: () => closed(settings.sageAdapterApi),
  franchiseApi: () => closed(settings.franchiseApi) || onHost('companyHost', 'QorvSoftPosOnline/api/'),
  StockTemplateApi: () => closed(settings.stockTemplateApi) || serviceAddress('franchiseApi'),
  qorvstoreBaseUrl: () => settings.onlineStoreAddress.trim() || serviceAddress('qorvstoreApi'),
  hardwareApi: () => settings.hardwareApi,
}

export type ServiceName = keyof typeof services | keyof typeof ownAddresses

export const serviceNames = [...Object.keys(services), ...Object.keys(ownAddresses)] as ServiceName[]

/** The base address of a service, as the deployment sets it. */
export function serviceAddress(name: ServiceName): string {
  if (name in ownAddresses) return ownAddresses[name as keyof typeof ownAddresses]()
  const [host, path] = services[name as keyof typeof services]
  return onHost(host, path)
}

function onHost(host: Host, path: string): string {
  return closed(settings[host]) + path
}

/** An address that ends with "/", or an empty text when nothing is set. */
function closed(address: string): string {
  const text = address.trim()
  return text === '' || text.endsWith('/') ? text : `${text}/`
}
