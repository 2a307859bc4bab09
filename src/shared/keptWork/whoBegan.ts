import { getters } from '@/store/store'

/** Who typed what the device has kept, for a question to whoever may go on with it: the next employee may be at work by now. */
export const whoBegan = (username: string | undefined) =>
  username === getters.getCurrentUser.Username ? 'you' : username || 'somebody'
