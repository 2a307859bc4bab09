/*
 * Checks what a new employee's entry must hold, what is posted for it, and how people who are
 * there already affect it. `hiredBefore` has three outcomes that the cases tell apart: it rejects
 * when the PIN is taken, resolves to a doubt with a text for the user, or resolves to `undefined`
 * when nothing stands in the way.
 */
import { expect, it } from 'vitest'
import { stored } from '@/core/storage/stored'
import { useDemo } from '@/testing/demo'
import { blankEmployee, createEmployee, employeeProblem, hiredBefore, worksAt, type NewEmployee } from './newEmployee'

const demo = useDemo()
const cairo = 'mulonga_cairo'

/**
 * A valid entry by default, so each case names only what it changes.
 */
function entry(changes: Partial<NewEmployee> = {}): NewEmployee {
  const typed = { Name: 'Luyando', Surname: 'Moono', Type: 'Cashier', Email: 'lu@example.com' }
  return { ...blankEmployee(), ...typed, Cell: '0977 123456', Password: 'a81', confirmedPin: 'a81', ...changes }
}

// The longest name allowed has 19 characters. The case with 20 lacks an e-mail address too, which
// shows that the length is judged first. PINs are compared with their letter case.
it.each<[Partial<NewEmployee>, string | undefined]>([
  [{ Name: 'x'.repeat(19) }, undefined],
  [{ Name: 'x'.repeat(20), Email: '' }, 'Username must be less than 20 characters (spaces included).'],
  [{ confirmedPin: 'A81' }, 'Passwords do not match'],
  [{ Email: '', Cell: '' }, 'Email is required'],
  [{ Cell: '' }, 'Cell number is required'],
  [{ use2FA: true }, 'Please select a 2FA method (EMAIL or WHATSAPP).'],
  [{ Type: null }, 'Please choose a security group'],
])('judges %j', (changes, problem) => {
  expect(employeeProblem(entry(changes))).toBe(problem)
})

it.each([
  [true, 'WHATSAPP', '0977 123456'],
  [true, 'EMAIL', undefined],
  [false, 'WHATSAPP', undefined],
] as const)('with two factors %s by %s, codes go to WhatsApp %s', async (use2FA, two_factor_method, whatsapp) => {
  const typed = entry({ use2FA, two_factor_method })
  await createEmployee(typed, 'mulonga_ndola')
  const { confirmedPin: _confirmedPin, ...record } = typed
  // `confirmedPin` must not be sent. An `undefined` number passes whether the field is absent or
  // empty, since `toEqual` ignores undefined properties.
  expect(demo.controls.requests('employee/mulonga_ndola')[0]!.body).toEqual({
    ...record,
    Username: 'Luyando',
    whatsapp,
  })
})

// Short numbers keep theirs: the case above expects "0977 123456" as typed.
it('writes a long cell number without its blanks', async () => {
  await createEmployee(entry({ Cell: '+260 977 555 666' }), 'mulonga_ndola')
  expect(demo.controls.requests('employee/mulonga_ndola').at(-1)!.body).toMatchObject({ Cell: '+260977555666' })
})

it('asks about an employee who is there already, but not about a first name or somebody deleted', async () => {
  await createEmployee(entry())
  expect((await hiredBefore(entry({ Name: 'luyando ' }), cairo))?.text).toContain(
    'Luyando Moono is an employee already',
  )
  // Needs a PIN of its own, because a81 belongs to Luyando Moono by now and would be refused.
  expect(await hiredBefore(entry({ Surname: 'Banda', Password: 'b92' }), cairo)).toBeUndefined()
  expect(await hiredBefore(entry(), 'mulonga_ndola')).toBeUndefined()
  const { employees } = demo.world.storeOf('mulonga_cairo')
  employees.change(employees.rows.find(({ Name }) => Name === 'Luyando')!.id, { archived: true })
  expect(await hiredBefore(entry({ Password: 'b92' }), cairo)).toBeUndefined()
})

it('refuses the PIN of a colleague, also of one who was deleted, but not that of somebody at another store', async () => {
  for (const Password of ['4567', '6789'])
    await expect(hiredBefore(entry({ Password }), cairo)).rejects.toThrow('has this PIN already')
  await createEmployee(entry(), 'mulonga_ndola')
  // The same PIN is in use at Ndola only, and only Cairo Road is asked.
  expect(await hiredBefore(entry(), cairo)).toBeUndefined()
})

it('looks at every store for whoever is created across the entire franchise', async () => {
  stored.mainCustomerID.set('4100')
  const everywhere = (changes?: Partial<NewEmployee>) => hiredBefore(entry({ isFranchise: true, ...changes }), cairo)
  await createEmployee(entry({ Name: 'Mary', Password: 'c55' }), 'mulonga_ndola')
  await expect(everywhere({ Password: 'c55' })).rejects.toThrow('Somebody at Mulonga Fresh Ndola has this PIN already')
  // Nobody has this name or the PIN a81 at any store yet, so Mary's presence alone raises no
  // doubt.
  expect(await everywhere()).toBeUndefined()
  expect((await everywhere({ Name: 'Mary' }))?.text).toContain(
    'Mary Moono is an employee at Mulonga Fresh Ndola already',
  )

  // Added at Cairo Road alone, so the doubt names the three other stores.
  demo.world.storeOf('mulonga_cairo').groups.add({ GroupName: 'Drivers' })
  expect((await everywhere({ Type: 'Drivers' }))?.text).toContain(
    'Mulonga Fresh Kabwata, Mulonga Fresh Ndola, Mulonga Head Office have no security group "Drivers"',
  )
})

it('lets people return to a store that still has them with their PIN', async () => {
  await createEmployee(entry(), 'mulonga_ndola')
  const { employees } = demo.world.storeOf('mulonga_ndola')
  const { id } = employees.rows.find(({ Name }) => Name === 'Luyando')!
  employees.change(id, { archived: true })
  // The archived record still holds the same name and PIN, but doesn't count as working there.
  expect(await worksAt({ StoreDB: 'mulonga_ndola' }, entry())).toBeUndefined()
})
