import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/browser.ts'

/** The flows run against the production build. `PORT` moves them where another run is under way. */
const port = Number(process.env.PORT) || 4173

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results',
  fullyParallel: true,
  workers: '75%',
  // A test that fails runs once more, here as in CI. If it passes then, `npm test` names it as flaky in its closing lines.
  retries: 1,
  forbidOnly: true,
  // A busy machine is no failure.
  timeout: 120_000,
  expect: { timeout: 25_000 },
  reporter: [['list'], ['json', { outputFile: '.cache/results/e2e.json' }]],
  use: {
    // A button that never comes fails its test here, and not after the whole two minutes.
    actionTimeout: 30_000,
    baseURL: `http://localhost:${port}`,
    viewport: { width: 1280, height: 800 },
    serviceWorkers: 'block',
    trace: 'on-first-retry',
    // Without a graphics card, emulating one costs more than the flows themselves.
    launchOptions: { executablePath: findChromium(), args: ['--disable-gpu'] },
  },
  projects: [
    { name: 'flows' },
    // What changes prices and rates must hold with the worker between the client and the services, too.
    { name: 'with the offline worker', use: { serviceWorkers: 'allow' }, grep: /@worker/ },
  ],
  webServer: { command: `npx vite preview --port ${port} --strictPort`, port, reuseExistingServer: false },
})
