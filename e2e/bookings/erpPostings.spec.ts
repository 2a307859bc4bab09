import { rows } from '../steps.ts'
import { expect, type Page } from '../test.ts'
import { booking } from './booking.ts'

const failed = (page: Page) => rows(page).filter({ has: page.getByRole('button', { name: 'Retry' }) })

booking('an invoice that is posted to Sage 300 again', {
  session: { store: 'mulonga_kabwata' },
  write: /sage300\/retry/,
  async fill(page) {
    await page.goto('/sage300')
    await expect(failed(page).first()).toBeVisible()
  },
  button: (page) => failed(page).first().getByRole('button', { name: 'Retry' }),
  isKept: (page) => expect(failed(page).first()).toBeVisible(),
  success: 'Invoice retry initiated successfully',
  colleagueWasFirst: '1 invoice posted or queued meanwhile, and not sent again',
  lost: { shows: (page) => expect(rows(page, 'MANUAL')).toContainText('SUCCESS'), again: 'gone' },
})
