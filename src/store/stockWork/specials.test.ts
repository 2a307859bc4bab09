/*
 * Follows one discount special through its life with the demo services, from creation to archiving
 * and the removal of its item, and then checks the VAT calculation for several tax labels. The
 * steps of the first test build on each other, so their order matters.
 */
import { expect, test } from 'vitest'
import { toDateText } from '@/core/values/dates'
import { get, onlineSales } from '@/core/requests/http'
import { useDemo } from '@/testing/demo'
import { commit, dispatch } from '@/store/store'

const demo = useDemo()

test('a special is found on its items while it runs', async () => {
  const { PLU, Description, SellingIncl } = demo.world.storeOf(undefined).stock.rows[30]!
  // Starts today at midnight and ends far ahead, so the special is running whenever the test is.
  const today = toDateText(new Date())
  const special = await dispatch('createSpecial', {
    Name: 'Today',
    Type: 'Discount',
    StartDate: `${today} 00:00`,
    EndDate: `2099-01-01 00:00`,
  })
  expect(special).toMatchObject({ id: expect.anything(), User: 'Chanda', PC: 'Online' })
  await dispatch('addItemToSpecial', {
    specialID: special.id,
    SpecialId: special.id,
    Plu: PLU,
    PluDescription: Description,
    NormalPrice: SellingIncl,
    SpePrice: 5,
  })
  const standing = () => get(onlineSales`specials/mulonga_cairo/itemOnSpecial`, { query: { plu: PLU } })
  expect(await standing()).toEqual({ onSpecial: true, specialId: Number(special.id) })

  await dispatch('deleteSpecial', special.id)
  expect(await standing()).toMatchObject({ onSpecial: false })
  // Deleting only archives: the special is still found, and its item stays on it until removed
  // below.
  expect((await dispatch('searchSpecials', { archived: true })).map(({ id }) => id)).toContain(special.id)

  await dispatch('removeItemsFromSpecial', { specialID: special.id, PLU })
  expect(await dispatch('getItemsBySpecial', special.id)).toEqual([])
})

// At 16%, 116 with VAT inside holds 116 - 116 / 1.16 = 16, and 100 without it gets 100 × 0.16 =
// 16. Case doesn't matter, and an unknown or missing label gives 0.
test.each([
  ['A', true, 116, 16],
  ['a', false, 100, 16],
  ['D', true, 116, 0],
  ['??', false, 100, 0],
  [null, false, 100, 0],
])('label %s, VAT inside: %s, amount %d: VAT %d', async (TaxLabels, incl, a, vat) => {
  commit('setTaxLabels', [
    { TaxLabel: 'A', TaxName: 'Standard', TaxRate: 0.16 },
    { TaxLabel: 'D', TaxName: 'Exempt', TaxRate: 0 },
  ])
  expect(await dispatch('getVatAmount', { a, incl, TaxLabels })).toBeCloseTo(vat, 10)
})
