/*
 * Checks the form dialog, the period with its selector, and the placeholder that types itself,
 * mostly by mounting a component and pressing what it shows. The loading overlay, the period and
 * the toasts live in modules and outlast a test. So the tests of the period set the first two back
 * before they start, and a toast is read from the end of its list. A test that turns the clock
 * gives the real one back.
 */
import { afterEach, beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { loadingOverlay, resetLoading, showLoading } from '@/core/messages/loading'
import { includeDay, period, setPeriod } from '@/core/values/period'
import { periods } from '@/core/values/dates'
import { toasts } from '@/core/messages/toasts'
import { createWidgets } from '@/core/app/vuetify'
import CustomInput from './form/CustomInput.vue'
import CustomModal from '@/core/dialogs/CustomModal.vue'
import RangeSelector from './list/RangeSelector.vue'
import { useLoad } from './load'

const global = { plugins: [createWidgets()] }
enableAutoUnmount(afterEach)

describe('the form dialog', () => {
  // Vue takes an array as onSubmit and calls all its listeners. submitForm is awaited, so the
  // caller can look at once whether the dialog has emitted close.
  async function submitted(...listeners: (() => unknown)[]) {
    const modal = mount(CustomModal, { props: { title: 'Prices', isForm: true, onSubmit: listeners }, global })
    modal.vm.openModal()
    await modal.vm.submitForm()
    return modal
  }

  it('frees the screen when it opens, and closes when everything was saved', async () => {
    showLoading()
    const modal = await submitted(async () => undefined)
    expect(loadingOverlay.count).toBe(0)
    expect(modal.emitted('close')).toHaveLength(1)
  })

  // The first listener answers true, which must not outweigh a false or a failure of the second:
  // the dialog would close on entries that were not saved.
  it.each([
    ['is refused', () => false],
    ['fails', () => Promise.reject(new Error('No network'))],
  ])('stays open when one of its listeners %s', async (_how, listener) => {
    vi.spyOn(console, 'error').mockReturnValue()
    const modal = await submitted(() => true, listener)
    expect(modal.emitted('close')).toBeUndefined()
  })
})

describe('the period', () => {
  const reload = vi.fn()
  const tab = (name: string) => selector.findAll('button').find((one) => one.text() === name)!
  let selector: ReturnType<typeof mount>

  beforeEach(() => {
    reload.mockReset()
    resetLoading()
    // The function is handed over and not its result, so the range is worked out anew when it is
    // read.
    setPeriod(2, periods.thisMonth)
    selector = mount(RangeSelector, { props: { submitMethod: reload }, global })
  })

  it('is kept for every screen, and this one loads again', async () => {
    // Even when loading fails, the chosen period holds and the overlay goes away.
    reload.mockRejectedValue(new Error('No network'))
    vi.spyOn(console, 'warn').mockReturnValue()
    await tab('Yesterday').trigger('click')
    await flushPromises()
    expect(period).toEqual({ tab: 7, range: periods.yesterday() })
    expect(reload).toHaveBeenCalledOnce()
    expect(loadingOverlay.count).toBe(0)
  })

  it("stays what it was for other screens until days of one's own are applied", async () => {
    const pressed = (screen = selector) => screen.find('[aria-pressed=true]').text()
    await tab('Custom').trigger('click')
    expect(pressed()).toBe('Custom')
    // A second selector stands for another screen. It reads the shared period, which opening
    // Custom has not touched.
    expect(pressed(mount(RangeSelector, { props: { submitMethod: reload }, global }))).toBe('This Month')
    await tab('Yesterday').trigger('click')
    expect(pressed()).toBe('Yesterday')
  })

  it('is worked out when it is used: after midnight "Today" is the new day, and a typed period stays', async () => {
    // Only Date is faked, so promises and timers go on by themselves. Ten minutes before midnight
    // the day is still 31 March.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2099, 2, 31, 23, 50) })
    onTestFinished(() => void vi.useRealTimers())
    await tab('Today').trigger('click')
    expect(selector.text()).toContain('Range: Mar 31, 2099')
    vi.setSystemTime(new Date(2099, 3, 1, 8, 0))
    expect(period.range).toEqual({ from: '2099-04-01', to: '2099-04-02' })
    await flushPromises()
    expect(selector.text(), 'above the rows of the day before').toContain('Range: Mar 31, 2099')
    // The heading belongs to the rows on the screen, so it moves on to 1 April when a load of the
    // period has run, not when the clock does.
    await useLoad(async () => [], [], { ofPeriod: true }).run()
    expect(selector.text()).toContain('Range: Apr 1, 2099')

    const typed = { from: '2026-03-01 08:00', to: '2026-03-02 17:30' }
    setPeriod(5, typed)
    vi.setSystemTime(new Date(2099, 3, 2, 8, 0))
    expect(period.range).toEqual(typed)
  })

  it.each([
    ['last month', periods.previousMonth, periods.thisMonth],
    ['yesterday', periods.yesterday, periods.thisMonth],
    ['next week', { from: '2099-03-05', to: '2099-03-12' }, periods.thisMonth],
    ['today', periods.today, periods.today],
  ])('gives way to this month where %s hides what was just created', (_, chosen, shown) => {
    // On 1 March 2099 the month before, yesterday, and 5 to 12 March all leave out the day itself,
    // so includeDay puts this month in their place. "Today" holds that day and stays.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2099, 2, 1, 8, 0) })
    onTestFinished(() => void vi.useRealTimers())
    setPeriod(5, chosen)
    includeDay()
    expect(period.range).toEqual(shown())
    // What belongs to another month is in none of these periods.
    includeDay('2098-03-01')
    expect(period.range).toEqual(shown())
  })

  it('of one’s own needs both ends, and counts from "Apply" on', async () => {
    await tab('Custom').trigger('click')
    await selector.find('form').trigger('submit')
    expect(toasts.at(-1)?.message).toBe('Invalid Time Frame')
    expect(reload).not.toHaveBeenCalled()

    const type = async (...dates: string[]) => {
      const fields = selector.findAll('input:not([type=checkbox])')
      for (const [index, date] of dates.entries()) await fields[index]!.setValue(date)
    }
    // The end lies before the beginning, so "Apply" changes nothing and the period is still this
    // month.
    await type('2026-03-02', '2026-03-01')
    await selector.find('form').trigger('submit')
    expect(period.range).toEqual(periods.thisMonth())
    await type('2026-02-27', '2026-02-28')
    expect(selector.text()).toContain('Not applied yet')
    await selector.find('form').trigger('submit')
    expect(selector.text()).not.toContain('Not applied yet')
    // Without times the range ends with the day after the last one: 28 February typed becomes 1
    // March. With times, further down, it ends at 23:59 on 28 February itself.
    expect(period).toEqual({ tab: 5, range: { from: '2026-02-27', to: '2026-03-01' } })
    expect(selector.text()).toContain('Feb 27, 2026 - Feb 28, 2026')

    await selector.find('input[type=checkbox]').setValue(true)
    await type('2026-02-27T08:00')
    await selector.find('form').trigger('submit')
    expect(period.range).toEqual({ from: '2026-02-27 08:00', to: '2026-02-28 23:59' })
    expect(selector.text()).toContain('Feb 27, 2026 08:00 - Feb 28, 2026 23:59')
  })
})

it('a placeholder types itself and begins again', async () => {
  vi.useFakeTimers()
  const input = mount(CustomInput, { props: { value: '', placeholder: 'Tea' }, global })
  const seen = async (time: number) => {
    await vi.advanceTimersByTimeAsync(time)
    return input.find('input').attributes('placeholder')
  }
  // The waits add up: at 200 ms two letters stand there, at 300 all three, at 1300 still all
  // three, and at 1500 it has begun again with "T".
  expect([await seen(200), await seen(100), await seen(1000), await seen(200)]).toEqual(['Te', 'Tea', 'Tea', 'T'])
  vi.useRealTimers()
})
