/*
 * Checks how a registration and three files become the sign-up for the partner.
 */
import { expect, it } from 'vitest'
import { applicationToSend } from './application'

/**
 * The type is what follows the last dot, so `tax.2026.pdf` gives `pdf`. A name without a dot, such
 * as `id`, is taken whole.
 */
const application = {
  email: 'shop@example.com',
  nrc: new File([], 'id'),
  tpinCertificate: new File([], 'tax.2026.pdf'),
  pacraCertificate: new File([], 'company.png'),
}

it('names the store and the type of each document', () => {
  const store = { CustomerName: 'Shop', Cell: '097', Addr1: 'Plot 1', Addr3: 'TPIN : 1002345678 ' }
  expect(applicationToSend(application, store, 'shop_db')).toMatchObject({
    tpin: '1002345678',
    storeDB: 'shop_db',
    store_address: 'Plot 1\n',
    fileType: 'pdf',
    fileType2: 'png',
    fileType3: 'id',
  })
})

it('sends an empty tax number for a store that has none', () => {
  expect(applicationToSend(application, {}, 'shop_db').tpin).toBe('')
})
