import { ask, askFor } from '@/core/dialogs/questions'
import { failedStatus, quietly, tellInPlace } from '@/core/failures/errorHandler'
import { storeDB } from '@/core/storage/currentSession'
import { oneTimeCode } from '@/shared/access/oneTimeCode'
import { isSameName } from '@/shared/accounts/createdBefore'
import { refuseTakenPin } from '@/shared/employees/pin'
import { rosterOf } from '@/store/session/users'
import { requestAccountReset, requestEmployeeReset, setEmployeePassword } from './requests'

interface Refusals {
  /** Said when the address isn't the registered one. */
  wrongEmail: string
  /** Said of every other failure; without it, what the failure says itself. */
  other?: string
}

const tryLater = 'Something went wrong. Please try again later.'
const registeredEmail = 'Wrong Email. Please use the email which company was registered with.'

export async function resetAccountPassword(): Promise<void> {
  await sendResetLink(requestAccountReset, {
    wrongEmail: registeredEmail,
    other: tryLater,
  })
}

/** Sends the employee a link; the screen that asks for no more ends here. */
export async function sendEmployeeResetLink(): Promise<void> {
  await sendResetLink(requestEmployeeReset, { wrongEmail: registeredEmail })
}

/** The whole way: link and code by e-mail, then the new password. Answers whether it was set. */
export async function resetEmployeePassword(): Promise<boolean> {
  const wrongEmail = 'Wrong Email. Please use the email which the company was registered with.'
  const email = await sendResetLink(requestEmployeeReset, { wrongEmail })
  if (!email) return false
  const otp = await askFor({
    title: 'Enter OTP',
    text: 'Please enter the OTP sent to your email:',
    field: { label: 'OTP', placeholder: 'Enter OTP', autocomplete: 'one-time-code' },
    validate: ({ value }) => (value ? '' : 'You need to enter the OTP!'),
  })
  if (!otp) return false
  const { confirmed } = await ask({
    title: 'Enter New Password',
    text: 'Please enter your new password:',
    fields: [
      { name: 'password', label: 'New password', placeholder: 'Enter new password', kind: 'password' },
      // Only now the service says whether the code was right: here it can be corrected.
      { name: 'otp', label: 'OTP', placeholder: 'Enter OTP', initial: otp, autocomplete: 'one-time-code' },
    ],
    validate: (given) => {
      if (!given.password.trim()) return 'You need to enter a new password!'
      return given.otp ? '' : 'You need to enter the OTP!'
    },
    work: async (given) => {
      // The login takes the blanks around a password away.
      const pin = given.password.trim()
      const roster = (await quietly(rosterOf(await storeDB()))) ?? []
      const colleagues = roster.filter(({ Email }) => !isSameName(Email, email))
      refuseTakenPin(pin, colleagues)
      await setEmployeePassword(oneTimeCode(given.otp), pin)
    },
  })
  if (!confirmed) return false
  await ask({ title: 'Success', text: 'Your password has been reset successfully.', icon: 'success', cancel: false })
  return true
}

/** Answers the address that it went to. The dialog stays open on a failure, with the address as it was typed. */
async function sendResetLink(
  send: (email: string) => Promise<unknown>,
  { wrongEmail, other }: Refusals,
): Promise<string | null> {
  const email = await askFor({
    title: 'Reset Password',
    text: 'Please enter your email address:',
    field: { label: 'Email', placeholder: 'Enter your email', kind: 'email', autocomplete: 'email' },
    confirm: 'Submit',
    validate: ({ value }) => (value ? '' : 'You need to enter an email address!'),
    work: ({ value }) =>
      send(value).catch((error) =>
        Promise.reject(new Error(failedStatus(error) === 403 ? wrongEmail : (other ?? tellInPlace(error)))),
      ),
  })
  if (!email) return null
  await ask({
    title: 'Email sent!',
    text: "We've sent a reset password link to your email.",
    icon: 'success',
    cancel: false,
  })
  return email
}
