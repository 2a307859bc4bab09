/*
 * Runs the project's checks one after another as shell commands, and goes on after a failure so
 * that one run shows every broken step. The test counts and flaky tests come from JSON reports in
 * `.cache/results`, but the exit code depends only on how the commands ended.
 */
import { spawnSync } from 'node:child_process'
import { mkdirSync, readFileSync, rmSync } from 'node:fs'
import { installPackages } from './ready.mjs'

// `npm test`: everything that must hold before a change lands. `npm test -- unit e2e` runs only the steps named.
installPackages()
// Old reports must go first, or a step left out this time would add its earlier counts.
rmSync('.cache/results', { recursive: true, force: true })
mkdirSync('.cache/results', { recursive: true })

/**
 * They run in this order: `browser` provides the Chromium before `e2e`.
 */
const steps = {
  format: 'npx oxfmt --check',
  types: 'npx vue-tsc --noEmit',
  lint: 'npx eslint . --max-warnings 0',
  unit: 'npx vitest run --reporter=default --reporter=json --outputFile=.cache/results/unit.json',
  build: 'npx vite build --logLevel warn',
  browser: 'npx tsx scripts/ensureBrowser.ts',
  e2e: 'npx playwright test',
}
const named = process.argv.slice(2)
const failed = []
for (const [name, command] of Object.entries(steps)) {
  if (named.length > 0 && !named.includes(name)) continue
  console.log(`\n== ${name}: ${command}`)
  // A command killed by a signal has the status null and so counts as failed.
  if (spawnSync(command, { shell: true, stdio: 'inherit' }).status !== 0) failed.push(name)
}

const unit = read('unit', ({ numPassedTests, numFailedTests }) => [numPassedTests, numFailedTests])
/**
 * A flaky test passed in the end: 40 expected and 2 flaky make 42 passed.
 */
const browser = read('e2e', ({ stats }) => [stats.expected + stats.flaky, stats.unexpected])
for (const name of read('e2e', flakyTestsIn, [])) console.log(`Flaky (failed, then passed): ${name}`)
console.log(failed.length > 0 ? `\nFailed: ${failed.join(', ')}` : '\nAll steps passed.')
if (failed.includes('format')) {
  console.log('Not formatted, npm run format does it:')
  spawnSync('npx oxfmt --list-different', { shell: true, stdio: 'inherit' })
}
const [passed, broken] = [unit[0] + browser[0], unit[1] + browser[1]]
if (passed + broken > 0) console.log(`${passed} passed, ${broken} failed`)
process.exit(failed.length > 0 ? 1 : 0)

function flakyTestsIn({ specs = [], suites = [] }) {
  const flaky = specs.filter(({ tests }) => tests.some(({ status }) => status === 'flaky'))
  // Suites nest, so the function calls itself for those inside.
  return [...flaky.map(({ file, title }) => `${file}: ${title}`), ...suites.flatMap(flakyTestsIn)]
}

/** A step that didn't run has left no report. */
function read(name, summarise, withoutReport = [0, 0]) {
  try {
    return summarise(JSON.parse(readFileSync(`.cache/results/${name}.json`, 'utf8')))
  } catch {
    return withoutReport
  }
}
