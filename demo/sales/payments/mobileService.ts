/*
 * Signs users up by username, in a table per store that starts with admin; a name already taken is
 * refused with a 409 before anything is added.
 */
import type { Demo } from '../../demo.ts'
import { refuse } from '../../serviceRoutes.ts'

/** The store's sign-up with the mobile service. */
export function mobileServices({ drovixMobile }: Demo): void {
  drovixMobile.post('auth/signUp', ({ store, body: { username } }) => {
    const users = store.table<{ username: string }>('mobileServiceUsers', () => [{ username: 'admin' }], 'username')
    if (users.find(username)) throw refuse(409, 'This username is taken')
    users.add({ username })
    return { success: true }
  })
}
