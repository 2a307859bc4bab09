/*
 * Plays fifty steps drawn by `chooser` on the choice fields of one dialog. Each step takes a
 * picture of the fields with `look`, acts, waits for the services and takes another. Two rules are
 * checked on what changed: it was the field that had the keyboard, and its new text contains what
 * was typed, marked or pressed.
 */
import { chooser } from '../chance.ts'
import { answered } from '../soundness.ts'
import { dialog, press, type } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/** Keys, texts and presses as quickly as they come. Another number brings another order, for whoever changes the list. */
test('a choice reads what was typed, stood marked or was pressed, in whatever order', async ({ page, signIn }) => {
  // The first draw makes the state 48271, and 48271 % 6 picks index 1 of six choices.
  const oneOf = chooser(1)
  await signIn()
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  const done: string[] = []
  for (let step = 0; step < 50; step += 1) {
    const before = await look(page)
    const used = before.find(({ isUsed }) => isUsed)
    const act = used ? oneOf(['key', 'key', 'key', 'text', 'text and key', 'option']) : 'field'
    // Escape is drawn only while the list is open. Enter takes its place otherwise, so there are
    // six keys either way.
    const key = oneOf(['Enter', 'Tab', 'Shift+Tab', 'ArrowDown', 'ArrowUp', used?.isOpen ? 'Escape' : 'Enter'])
    const text = oneOf(['sa', 'acc', 'petty', 'c', 'clean', 'nobody'])
    const option = page.getByRole('option').last()
    done.push(`${act}: ${key}, ${text}`)

    // "nothing" is in no choice, so a field that changes with nothing marked, typed or pressed
    // fails below.
    let meant = used?.marked ?? 'nothing'
    if (act === 'field')
      await dialog(page)
        .getByRole('combobox')
        .nth(oneOf([0, 1, 2]))
        .click()
    if (act.includes('text')) await type(page, (meant = text))
    if (act.includes('key')) await page.keyboard.press(key)
    if (act === 'option' && (await option.isVisible())) {
      meant = await option.innerText()
      await option.click()
    }
    // A pause in typing is awaited before the service is asked.
    await page.waitForTimeout(250)
    await answered(page, 50)

    const after = await look(page)
    for (const [place, { reads }] of after.entries()) {
      if (reads === before[place]!.reads) continue
      // Both sides are objects from the same `before`, so this holds for the very field that had
      // the keyboard.
      expect(before[place], done.slice(-5).join(' | ')).toBe(used)
      expect(reads.toLowerCase(), done.slice(-5).join(' | ')).toContain(meant.toLowerCase())
    }
  }
})

const look = (page: Page) =>
  dialog(page)
    .getByRole('combobox')
    .evaluateAll((choices: HTMLInputElement[]) =>
      choices.map((choice) => ({
        reads: choice.value,
        marked: document.getElementById(choice.getAttribute('aria-activedescendant') ?? '')?.innerText,
        isOpen: choice.ariaExpanded === 'true',
        isUsed: choice === document.activeElement,
      })),
    )
