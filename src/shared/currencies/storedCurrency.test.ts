/*
 * Saves currencies through `saveChanges` to show that a doubtful rate is asked about, and that
 * leaving the dialog rejects the save and keeps the stored rate.
 */
import { expect, it } from 'vitest'
import { saveChanges } from '@/core/kit/record/record'
import { leaveDialog } from '@/testing/dialogs'
import { useDemo } from '@/testing/demo'
import { dispatch, getters } from '@/store/store'
import { storedCurrency } from './storedCurrency'

useDemo()

it('asks before a rate loses its decimal point, whichever screen saves it', async () => {
  await dispatch('requireCurrencies')
  const dollar = getters.getCurrencyBySymbol('$')!
  const saveRate = (Rate: number) => saveChanges(storedCurrency(dollar.id), dollar, { ...dollar, Rate })
  // Not awaited yet: the save stays pending until the dialog is left, so waiting here would never
  // end.
  const slip = saveRate(Number(dollar.Rate) * 100)
  await leaveDialog('Change the rate by so much?')
  await expect(slip).rejects.toThrow('Not saved.')
  expect(getters.getCurrencyBySymbol('$')!.Rate).toBe(dollar.Rate)
  // The switch "Base Currency" leaves a rate of 1 behind, even if it is turned off again at once.
  const rand = getters.getCurrencyBySymbol('R')!
  const switched = saveChanges(storedCurrency(rand.id), rand, { ...rand, Rate: 1 })
  await leaveDialog('Change the rate by so much?')
  await expect(switched).rejects.toThrow('Not saved.')
  // Half a unit more is no slip, so this save finishes without any dialog to answer.
  await saveRate(Number(dollar.Rate) + 0.5)
  expect(getters.getCurrencyBySymbol('$')!.Rate).toBe(Number(dollar.Rate) + 0.5)
})
