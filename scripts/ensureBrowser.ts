import { execFileSync } from 'node:child_process'
import { chromium } from '@playwright/test'
import { ensureChromium } from './browser.ts'

/** Says on what the flows run, so that a log tells it later. */
const path = ensureChromium() ?? chromium.executablePath()
console.log(`${path}: ${execFileSync(path, ['--version']).toString().trim()}`)
