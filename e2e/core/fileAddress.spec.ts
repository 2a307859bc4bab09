import { pathToFileURL } from 'node:url'
import { demoSettings } from '../../demo/hosts.ts'
import { findChromium } from '../../scripts/browser.ts'
import { inDesktopShell } from '../hosts.ts'
import { expect, test } from '../test.ts'

// The shell's own browser lets a page load its parts from files; here that has to be allowed.
test.use({ launchOptions: { executablePath: findChromium(), args: ['--allow-file-access-from-files'] } })

test('the desktop shell opens the build as a file, screens included', async ({ page, signIn, baseURL }) => {
  await page.route('**/settings.js', (route) =>
    route.fulfill({
      contentType: 'text/javascript',
      body: `window.backOfficeSettings = ${JSON.stringify(demoSettings(baseURL!))}`,
    }),
  )
  await inDesktopShell(page)
  await signIn()
  await page.goto(`${pathToFileURL('dist/index.html').href}#/updates`)
  await expect(page.getByRole('heading', { name: 'Download & Update' })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('heading', { name: 'Download & Update' })).toBeVisible()
})
