import { ensureChromium } from './browser.ts'

console.log(ensureChromium() ?? "Playwright's own Chromium")
