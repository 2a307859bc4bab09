import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** The shell without windows comes first: it runs the same flows with far less work. */
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]

/** The machine's own Chromium: `CHROMIUM`, else the first on the PATH. */
export function findChromium(): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter)
  const found = names.flatMap((name) => folders.map((folder) => join(folder, name)))
  return [process.env.CHROMIUM, ...found].find((path) => path && existsSync(path))
}

/** Installs one where the machine has none and lets us; else Playwright's own is asked for. */
export function ensureChromium(): string | undefined {
  if (findChromium()) return findChromium()
  console.log('No Chromium on this machine: installing one for the browser tests.')
  const isRoot = process.getuid?.() === 0
  const steps =
    isRoot && existsSync('/usr/bin/apt-get')
      ? [
          ['apt-get', 'update', '-qq'],
          ['apt-get', 'install', '-y', '-qq', 'chromium-headless-shell', 'fonts-noto-core'],
        ]
      : [['npx', 'playwright', 'install', 'chromium']]
  for (const [command, ...args] of steps) execFileSync(command!, args, { stdio: 'inherit' })
  return findChromium()
}
