/*
 * Draws whole invoices against the demo service and reads the finished PDF back as text. The cases
 * cover a plain original, a copy that runs over two pages, and a reply without lines. The shared
 * line and head are merged where a test needs rows of its own, as the first row must also carry
 * the head.
 */
import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { drawTaxInvoice } from './taxInvoice'

const demo = useDemo()
const line = { Plu: '100', Description: 'Rice', Qty: 1, ExclUnit: 99.5, Unit: 116, discount: 0, VAT: '16', Line: '116' }
const head = { InvNum: 77, PaymentType: 'Card', Currency: { Symbol: '$' } }

/** The file isn't compressed, so its texts can be read from it. */
async function textsOf(file: Blob): Promise<string[]> {
  // Takes the text between the brackets before each Tj, the PDF operator that shows text. Brackets
  // within a text are escaped by backslashes, which are removed.
  return [...(await file.text()).matchAll(/\((.*)\) Tj/g)].map(([, text]) => text!.replaceAll('\\', ''))
}

test('an invoice stands under the name and the logo of its store', async () => {
  const { file, name } = await drawTaxInvoice('10005', false)
  expect(name).toBe('TAX_INVOICE_10005.pdf')
  expect(await textsOf(file)).toEqual(
    expect.arrayContaining([demo.world.storeOf(undefined).info.StoreName, 'TAX INVOICE', 'Invoice #:10005']),
  )
  expect(await file.text()).toContain('/Subtype /Image')
})

test('a long copy repeats its headings and sums up once, also without a letterhead', async () => {
  // Both parts of the letterhead fail, and the invoice must still be drawn.
  demo.controls.behave({ path: /getLogo|getRegistrationDetails/, status: 500 })
  // Each of the 50 rows is 116 with 16 VAT, so the totals are 5800, 800 and, without VAT, 5000.
  demo.controls.behave({ path: 'invnumandi', reply: { complted: Array(50).fill({ ...line, ...head }) } })
  const { file, name } = await drawTaxInvoice('77', true)
  const texts = await textsOf(file)

  expect(name).toBe('COPY_OF_TAX_INVOICE_77.pdf')
  expect(demo.controls.requests('invnumandi')[0]!.query).toMatchObject({ reprint: 'true' })
  expect(texts.filter((text) => text === 'Description')).toHaveLength(2)
  // The closing table is drawn last, so the final eight texts are its four pairs of label and
  // value. The odd positions are the values.
  expect(texts.slice(-8).filter((_, index) => index % 2)).toEqual(['5000 ( $ )', 'Card', '800 ( $ )', '5800 ( $ )'])
})

test('without lines there is no file', async () => {
  // A reply without complted counts as an empty list, which makes the drawing throw.
  demo.controls.behave({ path: 'invnumandi', reply: {} })
  await expect(drawTaxInvoice('77', false)).rejects.toThrow('nothing to print')
})
