/*
 * Holds the two dialogs about the smart invoicing duty: the notice that leads on to the
 * acknowledgement, and the record of a disclaimer already signed. Both wait for the answer of
 * `ask` and act on one button only; any other way out just closes the dialog.
 */
import { ask } from '@/core/dialogs/questions'
import { openFile } from '@/core/hosts/files'
import { goTo } from '@/core/navigation/router'
import { fileFromBase64 } from '@/core/values/base64'
import type { SignedDisclaimer } from './requests'

const notice = `All VAT-registered businesses are required to register for Smart Invoicing as mandated by the Zambia Revenue Authority (ZRA). Failure to comply may result in fines or penalties imposed by ZRA.

Brondel Technology will provide full assistance with Smart Invoicing but is not responsible for any fines, penalties, or legal consequences resulting from non-compliance. It is your responsibility to ensure your registration is completed and up to date.`

export async function explainDuty(): Promise<void> {
  const { confirmed } = await ask({
    title: 'Important Notice',
    text: notice,
    icon: 'warning',
    confirm: 'Understood',
    cancel: false,
    size: 560,
  })
  // The cancel button is switched off, yet the dialog may still end unconfirmed; then nobody is
  // taken to another screen.
  if (confirmed) await goTo({ name: 'Acknowledgement' })
}

export async function showSignedDisclaimer({ id, signed_by, signed_on, signature }: SignedDisclaimer): Promise<void> {
  const { by } = await ask({
    title: 'Disclaimer Information',
    text: `Signed by: ${signed_by ?? ''}\nSigned on: ${signed_on ?? ''}`,
    confirm: 'Close',
    cancel: false,
    deny: signature ? 'Download Signature' : undefined,
    closeButton: true,
  })
  // The deny button has a label only when there is a signature, which is why it can't be missing
  // here.
  if (by === 'deny') await openFile(fileFromBase64(signature!, 'image/png'), `image_${id}.png`)
}
