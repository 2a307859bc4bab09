/*
 * Takes a technician through the code gate to the advanced settings, then through printers, label
 * layout, test prints and the VAT audit. The desktop shell is faked by inDesktopShell, whose
 * canned answers must be in place before the page opens and whose recorded calls show what reached
 * the hardware. Requests to the service are checked through demo in the same way. The long test is
 * one chain: the printer, mode and field position chosen early are what the test print is expected
 * to carry later.
 */
import { inDesktopShell } from '../hosts.ts'
import { choose, press, refused, told, typeOver } from '../steps.ts'
import { enterCode } from '../technician.ts'
import { expect, test } from '../test.ts'

test('a typed address, a wrong code and a reload fail at the gate', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/SystemAdjustments')
  await expect(page).toHaveURL(/SystemSettings/)
  await press(page, 'Advanced Settings')
  await enterCode(page, '11111')
  await expect(page.getByText('Incorrect system password!!')).toBeVisible()
  await enterCode(page, '24680')
  await expect(page.getByRole('heading', { name: 'Advanced system settings' })).toBeVisible()
  // The gate's opening lives only as long as the loaded page, so a reload leads back to the
  // ordinary settings.
  await page.reload()
  await expect(page).toHaveURL(/SystemSettings/)
})

test('a technician lays the label out and prints it', async ({ page, signIn, demo }) => {
  const shell = await inDesktopShell(page, {
    'hardwareIPC.getPrinters': ['XP-365B', 'POS-80'],
    'hardwareIPC.getDefaultPosPrinter': 'Removed printer',
    'hardwareIPC.setDefaultPosPrinter': true,
    'hardwareIPC.diagnosePrinter': {
      success: true,
      diagnostics: { name: 'XP-365B', port: 'USB001', issues: ['Paused'] },
    },
    'hardwareIPC.printLabel': { success: true, summary: { successful: 1 } },
  })
  await signIn()
  await page.goto('/#/SystemSettings')
  await press(page, 'Advanced Settings')
  await enterCode(page, '24680')

  await expect(page.getByText('Auto mode is on for XP-365B')).toBeVisible()
  expect(await shell.calls('hardwareIPC.setDefaultPosPrinter')).toEqual([])
  await press(page, 'Check Driver Details')
  await expect(page.getByText('Issues: Paused')).toBeVisible()
  await choose(page, 'Label Printer', 'POS-80')
  // The diagnosis belongs to the printer it was made for and has to vanish when another is chosen.
  await expect(page.getByText('Issues: Paused')).toBeHidden()
  await choose(page, 'Mode', 'Custom')
  await choose(page, 'Paper Width', '58 mm')
  await expect(page.getByText('Custom mode is saved for POS-80. The app will fit to 58mm paper')).toBeVisible()
  expect(await shell.calls('hardwareIPC.setDefaultPosPrinter')).toMatchObject([{ values: ['POS-80'] }])

  // The layout is saved as three separate updates. One refusal leaves two saved, which is the 2/3
  // in the message, and the second press applies the whole layout again.
  await demo.behave({ path: 'updateLabelFields', status: 400, reply: { message: 'Locked' }, times: 1 })
  await press(page, 'Compact 38×25')
  await told(page, /Layout partially saved \(2\/3\)\. Description: .*Locked/)
  await press(page, 'Compact 38×25')
  await told(page, 'Compact 38×25 applied and saved (3 fields)')

  await page.getByRole('button', { name: /Edit.*SellingPrice/ }).click()
  await press(page, 'Top Left')
  // Closing without Submit drops the position, so no warning about shared places may remain.
  await page.getByRole('dialog').getByRole('button', { name: 'Close', exact: true }).click()
  await expect(page.getByText('label fields share')).toBeHidden()
  await page.getByRole('button', { name: /Edit.*SellingPrice/ }).click()
  await press(page, 'Top Left')
  await press(page, 'XL')
  // The first Submit fails and the dialog keeps the choices, so the second sends them without
  // choosing again.
  await demo.behave({ path: 'updateLabelFields', status: 500, times: 1 })
  await press(page, 'Submit')
  await refused(page, 'Failed to save the price field!')
  await press(page, 'Submit')
  await told(page, 'Price field saved successfully!')
  // Top Left is X 4 and Y 4, where another label field stands already, so the page warns that two
  // overlap.
  await expect(page.getByText('2 label fields share X 4 and Y 4')).toBeVisible()

  await press(page, 'Test Print Label')
  await expect.poll(() => shell.calls('hardwareIPC.printLabel')).toHaveLength(1)
  const [printer, labels, profile] = (await shell.calls('hardwareIPC.printLabel'))[0]!.values
  expect([printer, profile]).toMatchObject(['POS-80', { mode: 'custom', paperWidthMm: 58 }])
  // The labels may come as one object or as a list; flat makes both a list. Size 20 comes from XL,
  // and the place from Top Left.
  expect([labels].flat()[0].labelline).toContainEqual(expect.objectContaining({ size: 20, x: 4, y: 4 }))

  await page.getByLabel('Start date').fill('2024-03-01')
  // Without an end date nothing may be sent. The poll below expects exactly one audit request, so
  // a request from this press would fail it.
  await press(page, 'Run Audit')
  await told(page, 'Select a valid time frame')
  await page.getByLabel('End date').fill('2024-03-31')
  await press(page, 'Run Audit')
  await expect
    .poll(() => demo.received('auditVAT'))
    .toMatchObject([{ query: { from: '2024-03-01', to: '2024-03-31' } }])
  await told(page, 'The VAT on sales from 1 Mar 2024 to 31 Mar 2024 has been audited')
})

test('the only printer of a workstation becomes its default', async ({ page, signIn }) => {
  const shell = await inDesktopShell(page, {
    'hardwareIPC.getPrinters': ['XP-365B'],
    'hardwareIPC.getDefaultPosPrinter': null,
    'hardwareIPC.setDefaultPosPrinter': true,
  })
  await signIn()
  await page.goto('/#/SystemSettings')
  await press(page, 'Advanced Settings')
  await enterCode(page, '24680')
  // With no default at all the page offers the only printer, but stores it only on this press.
  await press(page, 'Make It the Default')
  await expect(page.getByRole('button', { name: 'Make It the Default' })).toBeHidden()
  expect(await shell.calls('hardwareIPC.setDefaultPosPrinter')).toMatchObject([{ values: ['XP-365B'] }])
})

test('a sample barcode is drawn at its size and printed, and nothing is said to be saved', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await demo.behave({ path: 'getLabelSetup', reply: { id: 1, width: 50 } })
  await page.goto('/Labelsetup')
  await press(page, 'Barcode Generator')
  await typeOver(page.getByLabel('Size (mm)'), '20')
  // Twenty millimetres at 96 pixels to the inch are 20 / 25.4 × 96 = 75.59, shown as 75.6.
  await expect(page.getByRole('img', { name: 'Barcode preview' })).toHaveAttribute('width', '75.6')
  await press(page, 'Save Barcode')
  await press(page, 'No, just save')
  await told(page, 'nothing was saved')

  await press(page, 'Save Barcode')
  // The wait for the popup starts before the press, as a window that opens at once would otherwise
  // be missed.
  const [sheet] = await Promise.all([page.waitForEvent('popup'), press(page, 'Yes, print it')])
  await expect(sheet.locator('svg')).toContainText('1234567890')
})
