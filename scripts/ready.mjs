import { execSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'

/** Installs the packages on a fresh clone, and again when the lock file names other versions. */
export function installPackages() {
  const installed = packagesOf('node_modules/.package-lock.json')
  // Optional packages are those for other systems.
  const isReady = ([path, { version, optional }]) =>
    path in installed ? installed[path].version === version : path === '' || optional
  if (Object.entries(packagesOf('package-lock.json')).every(isReady)) return
  console.log('Installing packages...')
  execSync('npm ci --no-audit --no-fund --loglevel=error', { stdio: 'inherit' })
}

function packagesOf(lockFile) {
  return existsSync(lockFile) ? JSON.parse(readFileSync(lockFile, 'utf8')).packages : {}
}
