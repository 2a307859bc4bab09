import { services } from '../requests/services.ts'

/** Some services of the head office still answer under the address of an older system. */
export const legacyFranchise = '/QorvSoftPosOnline/'

/**
 * The only replies that the worker writes to the device, to help through a gap in the network; `*` is one step of the path.
 * Never add rights, people, settings with secrets, or a record that a screen sends back or bases a decision on.
 */
export const keptReads = [
  ...below(`/${services.franchiseTomcatApi[1]}`, [
    'category/*/getAll',
    'currency/*/getBaseCurrency',
    'payment_options/*/getAll',
    'stock/*/browse',
    'stock/*/search',
    'stock/maindb/getZraSupportedPackaging',
    'stock/maindb/getZraSupportedUnitsOfMeasure',
    'stores/getRegistrationDetails',
  ]),
  ...below(`/${services.stocklistApi2[1]}`, ['settings/*/getLogo', 'stockImage/*/getImage']),
  ...below(`/${services.backOfficeTomcatApi[1]}`, [
    'currency/*/getAll',
    'currency/maindb/getZraSupportedCountries',
    'generalStockStats/*/countItemsBelowMin',
    'generalStockStats/*/countItemsRecently',
    'generalStockStats/*/getStockValue',
    'zra_category/*/getAll',
  ]),
  ...below(legacyFranchise, ['api/sales/getDailyTurnover/*']),
]

function below(service: string, paths: string[]): string[] {
  return paths.map((path) => service + path)
}
