import { createHash } from 'node:crypto'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, relative, sep } from 'node:path'
import type { Plugin } from 'vite'
import { services } from '../src/core/requests/services.ts'

const source = new URL('../src/core/offline/serviceWorker.js', import.meta.url)
const legacyFranchise = '/QorvSoftPosOnline/'

/** Writes `service-worker.js` beside the built client: the worker, told which files belong to this version. */
export function offlineWorker(): Plugin {
  return {
    name: 'offline-worker',
    apply: 'build',
    writeBundle: {
      order: 'post',
      handler({ dir }) {
        const files = filesIn(dir!)
        const version = createHash('sha256')
        for (const file of files) version.update(file).update(readFileSync(join(dir!, file)))
        const paths = Object.values(services)
          .map(([, path]) => path)
          .filter(Boolean)
        const build = {
          version: version.digest('hex').slice(0, 12),
          files: files.filter((file) => file !== '/index.html'),
          services: [...new Set(paths.map((path) => `/${path}`)), legacyFranchise],
          keptReads,
        }
        writeFileSync(
          join(dir!, 'service-worker.js'),
          `self.build = ${JSON.stringify(build)}\n${readFileSync(source, 'utf8')}`,
        )
      },
    },
  }
}

/**
 * The only replies that the worker writes to the device, to help through a gap in the network; `*` is one step of the path.
 * Never add rights, people, settings with secrets, or a record that a screen sends back or bases a decision on.
 */
const keptReads = [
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

/** What the client is made of, as addresses. The settings belong to the deployment, not to the build. */
function filesIn(folder: string): string[] {
  return readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => `/${relative(folder, join(entry.parentPath, entry.name)).split(sep).join('/')}`)
    .filter((file) => !['/settings.js', '/service-worker.js'].includes(file) && !file.endsWith('.map'))
    .sort()
}
