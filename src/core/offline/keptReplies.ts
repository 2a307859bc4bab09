import { services } from '../requests/services.ts'

/** Some services of the head office still answer under the address of an older system. */
export const legacyFranchise = '/QorvSoftPosOnline/'

/**
 * The only replies that the worker writes to the device, to help through a gap in the network; `*` is one step of the path:
 * pictures, the figures of the dashboard, and the revenue authority's lists, which never change. They are looked at, and
 * nothing more.
 *
 * Never add what a screen reckons with, decides by or sends back, such as items with their prices, rates, tax labels,
 * settings or rights: after a gap, the last ones would undo what has been changed since.
 */
export const keptReads = [
  ...below(`/${services.franchiseTomcatApi[1]}`, [
    'stock/maindb/getZraSupportedPackaging',
    'stock/maindb/getZraSupportedUnitsOfMeasure',
  ]),
  ...below(`/${services.stocklistApi2[1]}`, ['settings/*/getLogo', 'stockImage/*/getImage']),
  ...below(`/${services.backOfficeTomcatApi[1]}`, [
    'currency/maindb/getZraSupportedCountries',
    'generalStockStats/*/countItemsBelowMin',
    'generalStockStats/*/countItemsRecently',
    'generalStockStats/*/getStockValue',
  ]),
  ...below(legacyFranchise, ['api/sales/getDailyTurnover/*']),
]

function below(service: string, paths: string[]): string[] {
  return paths.map((path) => service + path)
}
