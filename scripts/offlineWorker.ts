/*
 * Adds a build step that writes the service worker once the client's files are on disk. It lists
 * those files, hashes them into a version, and puts both, with the service paths and kept reads
 * from the client's own source, into `self.build` ahead of the worker's code.
 */
import { createHash } from 'node:crypto'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, relative, sep } from 'node:path'
import type { Plugin } from 'vite'
import { keptReads, legacyFranchise } from '../src/core/offline/keptReplies.ts'
import { services } from '../src/core/requests/services.ts'

const source = new URL('../src/core/offline/serviceWorker.js', import.meta.url)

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
        // Name and content both count, so a rename alone gives a new version. `index.html` counts
        // here too, although the list below omits it.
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

/** What the client is made of, as addresses. The settings belong to the deployment, not to the build. */
function filesIn(folder: string): string[] {
  // Sorting keeps the hash the same for the same files, and `assets\a.js` on Windows becomes
  // `/assets/a.js`.
  return readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => `/${relative(folder, join(entry.parentPath, entry.name)).split(sep).join('/')}`)
    .filter((file) => !['/settings.js', '/service-worker.js'].includes(file) && !file.endsWith('.map'))
    .sort()
}
