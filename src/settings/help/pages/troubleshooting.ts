/*
 * Holds two help pages as data, for sales that did not reach the tax service and for a device that
 * lost its business sign-in. Both first say that nothing saved is lost, then give the causes as
 * terms and the way out as steps. The code only describes the retry and the login; it performs
 * neither.
 */
import { heading, paragraph, steps, terms, tip, type HelpPage } from '../blocks'

/**
 * The reader is told to send the sale again because ringing it up again would record it twice.
 * Period and filter come before the retry in the steps, since Retry All Failed works on the whole
 * list that they bring up.
 */
export const smartInvoicing: HelpPage = {
  title: 'Smart Invoicing Issues',
  blocks: [
    paragraph(
      'A sale that did not reach ZRA is marked **Not Smart Invoiced**. The sale itself is saved: do not ring it up again, send it again.',
    ),
    heading('Why Invoices Fail as Smart'),
    terms({
      'TPIN not configured': 'the store has no TPIN, or was never set up for Smart Invoice.',
      'Internet connection': 'the till was offline when the sale was made.',
      'ZRA server down': 'nothing is wrong on your side. Wait a while and retry.',
      'Invalid invoice data':
        "ZRA refused something on the invoice, such as the customer's TPIN or the tax label of an item. Correct that first.",
    }),
    heading('How to Retry Failed Invoices'),
    steps(
      'Go to [View Invoices](/view-invoices).',
      'Choose the period of the sales.',
      'Choose **Not Smart Invoiced** and press **Search Invoices**.',
      'Press **Retry** on one invoice, or **Retry All Failed** for the whole list.',
      'If one fails again, read the reason (after a retry of many, under **Show actual response**) and pass it to support with **Report an Issue**.',
    ),
    heading('Smart Invoice Setup'),
    steps(
      'Go to [System Settings](/SystemSettings) and check the **TPIN** of the store.',
      'Under **Quick Actions**, press **Smart Invoice Setup**. If the button is missing, the store is set up already.',
      'Enter the **Branch Code** and **Device Serial No** that ZRA gave you, choose the default commodity code and press **Submit**.',
    ),
  ],
}

/**
 * Two sign-ins follow each other here: the business account with its store, then the user with a
 * password or PIN. The closing tip keeps them apart as well, because User Logout ends only the
 * second, while the other two buttons sign out the whole account.
 */
export const franchiseLogout: HelpPage = {
  title: 'Logged Out of Franchise',
  blocks: [
    paragraph(
      'If you see **FRANCHISE LOGIN** in place of the user login, this device is no longer signed in to the account of the business. Everything you had saved is still there.',
    ),
    heading('Why It Happens'),
    terms({
      'Session expired':
        'the device no longer has its sign-in, for instance because the data of the browser was cleared.',
      'Internet dropped': 'the device could not reach the server to sign in again by itself.',
      'Another device logged in': 'someone may have changed the password of the account there.',
      'System update': 'after a new installation the device may have to sign in once more.',
    }),
    heading('How to Recover'),
    steps(
      'Check that the device is online.',
      'Type the e-mail address of the business account into **Username**, then its password, and press **Login**. If you do not have them, ask the owner.',
      'On **Select Store**, press the card of your store.',
      'Sign in with your own password or PIN.',
    ),
    tip(
      'At the end of a shift use **User Logout**. **Log Out** on the user login and **Log Out Of Franchise** in the settings sign out the whole business account.',
    ),
  ],
}
