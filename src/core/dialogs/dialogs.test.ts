/*
 * Drives dialogs and questions as a user would, by typing and pressing buttons, and checks both
 * what the page shows and what the opening promise resolves with. Writes are mocks, some of which
 * settle only on command, so a test can act while a dialog is busy. The open dialogs and questions
 * live in lists shared by the whole module, which is why the tests find theirs by title. Changes
 * of screen or session are set off by hand to see what survives them.
 */
import { describe, expect, expectTypeOf, it, vi } from 'vitest'
import { defineComponent, h, type PropType } from 'vue'
import { flushPromises } from '@vue/test-utils'
import AmountField from '@/core/kit/form/amounts/AmountField.vue'
import { throwErr } from '@/core/messages/messages'
import { reloadScreen } from '@/core/navigation/reload'
import { confirmDialog } from '@/testing/dialogs'
import NameForm from '@/testing/NameForm.vue'
import { showDialog } from '@/testing/shownDialog'
import AppDialog from './AppDialog.vue'
import { leaveDialogs, openDialog } from './dialogs'
import { ask, askFor, openQuestions } from './questions'

/** A write that answers when the test says so. */
function slowWrite() {
  // Both functions do nothing until `save` has been called.
  const write = { save: vi.fn(), succeed: (_id: number) => {}, fail: (_error: Error) => {} }
  // Each call puts its own promise's functions in place of the last ones, so `succeed` and `fail`
  // settle the newest write. They must be read from `write` when needed, as a copy taken earlier
  // would settle nothing.
  write.save.mockImplementation(() => new Promise((succeed, fail) => Object.assign(write, { succeed, fail })))
  return write
}

/** A dialog with a button beside the one that submits. */
const PriceForm = defineComponent({
  props: { remove: { type: Function as PropType<() => void>, required: true } },
  setup: ({ remove }) => {
    const price = h(AmountField, { label: 'Price' })
    return () =>
      h(
        AppDialog,
        { title: 'Price' },
        {
          default: () => price,
          // The work goes through the dialog's `run` instead of being called directly, which gives
          // the dialog the chance to refuse it.
          actions: ({ run }: { run: (work: () => void) => void }) =>
            h('button', { onClick: () => run(remove) }, 'Remove'),
        },
      )
  },
})

describe('a component in a dialog', () => {
  it('writes once, stays while it writes, shows its failure and answers what was saved', async () => {
    const write = slowWrite()
    // A function counts as a loader and is awaited first; the other tests pass the component
    // itself.
    const saved = openDialog(async () => ({ default: NameForm }), { save: write.save })
    // Checked by the type checker alone. The undefined stands for a dialog that was left.
    expectTypeOf(saved).resolves.toEqualTypeOf<number | undefined>()
    const form = await showDialog('Supplier')
    await form.press('Submit')
    // The first press has made the dialog busy, so none of these may close it or write again.
    for (const button of ['Submit', 'Close', 'Close dialog']) await form.press(button)
    await form.escape()
    expect([form.isOpen(), write.save.mock.calls.length]).toEqual([true, 1])

    write.fail(new Error('A name is needed'))
    // The rejection passes through several promises before the text is drawn, hence the polling.
    await expect.poll(form.problem).toBe('A name is needed')
    await form.type('Name', 'Zambeef')
    await form.press('Submit')
    expect(write.save).toHaveBeenLastCalledWith('Zambeef')
    // Submitting again called `save` a second time, so this settles the second write.
    write.succeed(7)
    expect(await saved).toBe(7)
  })

  it('gives way to Escape only until something is typed, and keeps that when asked to', async () => {
    // A kept dialog is found again by its component, so each call has to pass the same one.
    const open = () => openDialog(NameForm, { save: vi.fn() }, { keep: true })
    const untouched = open()
    await (await showDialog('Supplier')).escape()
    expect(await untouched).toBeUndefined()

    void open()
    const form = await showDialog('Supplier')
    await form.type('Name', 'Zambeef')
    await form.escape()
    expect(form.isOpen()).toBe(true)
    // Unlike Escape, the button closes a form with entries. As the dialog is kept, it is only
    // hidden and can be brought back.
    await form.press('Close')
    void open()
    expect((await showDialog('Supplier')).field('Name').value).toBe('Zambeef')

    reloadScreen()
    void open()
    // Lets the page catch up with the change of screen, so that the form looked up next is the new
    // one.
    await flushPromises()
    expect((await showDialog('Supplier')).field('Name').value, 'nothing is kept for another screen').toBe('')
  })

  it('says what is wrong with the entries until they are mended', async () => {
    const save = vi.fn(async () => 7)
    // For a name that is filled in this gives false, which counts as nothing wrong.
    void openDialog(NameForm, { save, validate: (name: string) => !name && 'A name is needed' })
    const form = await showDialog('Supplier')
    await form.press('Submit')
    expect([form.problem(), save.mock.calls.length]).toEqual(['A name is needed', 0])
    await form.type('Name', 'Zambeef')
    // Typing alone clears the problem, before anything is submitted again.
    expect(form.problem()).toBeUndefined()
    await form.press('Submit')
    expect(save).toHaveBeenCalledWith('Zambeef')
  })

  it('runs no other button past an entry that its field refuses', async () => {
    const remove = vi.fn()
    void openDialog(PriceForm, { remove })
    const form = await showDialog('Price')
    await form.type('Price', '12x')
    await form.press('Remove')
    expect(remove).not.toHaveBeenCalled()
    await form.type('Price', '12')
    await form.press('Remove')
    expect(remove).toHaveBeenCalled()
  })

  it('tells how a write ended that another store overtook, and never repeats it there', async () => {
    const write = slowWrite()
    const saved = openDialog(NameForm, { save: write.save })
    const form = await showDialog('Supplier')
    await form.press('Submit')
    // This has to come while the write runs: a busy dialog is only marked as outdated, whereas an
    // idle one would close at once and have no place to show the failure.
    leaveDialogs()
    write.fail(new Error('Refused'))
    await expect.poll(form.problem).toBe('Refused')
    // The work has ended, so it is the outdated mark, not the busy one, that stops a second write.
    await form.press('Submit')
    await form.press('Close')
    expect([await saved, write.save.mock.calls.length]).toEqual([undefined, 1])
  })
})

describe('a question', () => {
  it('answers values typed by its fields', async () => {
    const asked = ask({
      title: 'Adjust',
      fields: [
        { name: 'qty', label: 'Qty', kind: 'number', required: true },
        { name: 'cost', label: 'Cost', kind: 'number' },
        { name: 'reason', label: 'Reason', kind: 'choice', options: ['Broken', 'Expired'] },
        { name: 'note', label: 'Note' },
      ],
      work: async ({ qty }) => qty * 2,
    })
    // Cost and reason are left out on purpose, to show what empty fields answer.
    await confirmDialog('Adjust', { qty: 3, note: ' wet ' })
    const { confirmed, values, result } = await asked
    // The empty number and the empty choice become null, the note loses its blanks, and the work's
    // result is 3 * 2 = 6.
    expect([values, result]).toEqual([{ qty: 3, cost: null, reason: null, note: 'wet' }, 6])
    // Narrows the answer to the confirmed one; in the other, each value could be null and there
    // would be no result.
    if (!confirmed) return
    expectTypeOf(result).toEqualTypeOf<number>()
    expectTypeOf(values).toEqualTypeOf<{
      qty: number
      cost: number | null
      reason: 'Broken' | 'Expired' | null
      note: string
    }>()
  })

  // For 12.3 the nearest multiple of 0.5 is 25 * 0.5 = 12.5, which is 0.2 off and so refused.
  it.each([
    ['4', 'Amount: At least 5'],
    ['6001000000377', 'Amount: At most 2,000'],
    ['12.3', 'Amount: In steps of 0.5'],
    ['twelve', 'Amount: Enter a number such as 1250.5'],
  ])('refuses the amount %s, also where it could stay empty', async (entry, problem) => {
    // The field isn't required, so an entry it can't read, which it holds as null, must not pass
    // for an empty one.
    const asked = askFor({ title: 'Pay', field: { label: 'Amount', kind: 'number', min: 5, max: 2000, step: 0.5 } })
    const question = await showDialog('Pay')
    await question.type('Amount', entry)
    await question.press('OK')
    expect(question.problem()).toBe(problem)
    // The comma is read as a decimal point, and 12.5 is a whole number of steps within the bounds.
    await question.type('Amount', '12,50')
    expect(question.problem()).toBeUndefined()
    await question.press('OK')
    expect(await asked).toBe(12.5)
  })

  it('refuses a text that is none of the choices, also where none is needed', async () => {
    const asked = askFor({ title: 'Why?', field: { label: 'Reason', kind: 'choice', options: ['Broken', 'Expired'] } })
    const question = await showDialog('Why?')
    // What draws a choice isn't loaded with the usual fields, so it may appear later than the
    // dialog.
    await vi.waitFor(() => question.field('Reason'))
    await question.type('Reason', 'Lost')
    await question.press('OK')
    expect(question.problem()).toBe('Reason: Please choose from the list.')
    await question.type('Reason', 'Expired')
    await question.press('OK')
    expect(await asked).toBe('Expired')
  })

  it('that can not be closed gives way to no key', async () => {
    void ask({ title: 'Allow?', closable: false })
    const question = await showDialog('Allow?')
    await question.escape()
    expect(question.isOpen()).toBe(true)
  })

  it('ends with its screen or its session, while a message waits to be read', async () => {
    // Reads the shared list anew at each call, so it also shows questions that the page hasn't
    // drawn yet.
    const titles = () => openQuestions.map(({ question }) => question.title)
    const asked = ask({ title: 'Delete?' })
    void ask({ title: 'Set a currency?', outlivesScreen: true })
    // Not awaited, since nobody in this test closes the message.
    void throwErr('No price', 'Message')
    await showDialog('Message')
    reloadScreen()
    expect((await asked).by).toBe('gone')
    expect(titles()).toEqual(['Set a currency?', 'Message'])
    // Without an argument this means a change of session, which also ends the question that
    // outlived its screen.
    leaveDialogs()
    expect(titles()).toEqual(['Message'])
  })
})
