/*
 * Checks that v-focus gives the keyboard to the field it stands on when the screen is drawn, and
 * leaves it alone afterwards.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { VTextField } from 'vuetify/components'
import { createWidgets } from '@/core/app/vuetify'
import { vFocus } from './focus'

it('a field has the keyboard as soon as it is drawn, and never takes it back from the next one', async () => {
  const screen = mount(
    {
      components: { VTextField },
      directives: { focus: vFocus },
      template: '<form><v-text-field v-focus="false" /><v-text-field v-focus /><input /></form>',
    },
    { attachTo: document.body, global: { plugins: [createWidgets()] } },
  )
  const [note, code, next] = screen.findAll('input').map(({ element }) => element)
  expect([note, code, next].indexOf(document.activeElement as HTMLInputElement)).toBe(1)

  next!.focus()
  // Long enough to outlast a late focus, such as Vuetify's autofocus after 50 ms, which would take
  // the keyboard back from the third field.
  await new Promise((passed) => setTimeout(passed, 100))
  expect([note, code, next].indexOf(document.activeElement as HTMLInputElement)).toBe(2)
})
