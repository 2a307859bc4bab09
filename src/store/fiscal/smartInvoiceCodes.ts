/**
 * Turns a result code of the fiscal service into a record that callers can act on. The codes sit
 * in one table of tuples, and a single function looks a code up by its text and names the parts.
 * Success isn't stored but follows from the HTTP status, and a code that the table lacks gets a
 * fixed answer with the status 'unknown'.
 */
type Action = 'edit' | 'retry' | 'reregister_and_retry' | 'none'

/** What a result code of the fiscal service means: who caused it, the HTTP status it stands for, and what to do next. */
const codes: Record<string, readonly ['Client' | 'Server', string, number, Action]> = {
  884: ['Client', 'Invalid customer TPIN was provided', 400, 'edit'],
  894: ['Client', 'An error regarding server communication occurred.', 500, 'retry'],
  895: ['Client', 'An error regarding unallowed Request Method occurred.', 405, 'none'],
  896: ['Client', 'An error regarding Request Status occurred.', 400, 'retry'],
  899: ['Client', 'An error regarding Client occurred.', 400, 'reregister_and_retry'],
  910: ['Server', 'Request parameter error', 400, 'edit'],
  921: ['Server', 'Sales or sales invoice data which is declared cannot be received.', 400, 'edit'],
  924: ['Client', 'Sales or sales invoice data which is declared is a duplicate.', 409, 'retry'],
  930: [
    'Client',
    'The specified invoice could not be found. Please verify [orgInvcNo] and try again [orgInvcNo].',
    400,
    'edit',
  ],
  931: ['Server', 'The credit note amount exceeds the original invoice amount.', 406, 'edit'],
  932: [
    'Server',
    'The item specified in the credit note does not exist on the original invoice. [itemCd].',
    400,
    'edit',
  ],
  934: [
    'Server',
    'The quantity specified in the credit note exceeds the quantity in the original invoice.',
    400,
    'edit',
  ],
  935: ['Server', 'The credit note contains information that does not match the original invoice data.', 406, 'edit'],
  992: ['Server', 'There is an error during modification', 500, 'edit'],
  999: ['Server', 'There is an unknown error. Please ask an administrator', 500, 'retry'],
  '000': ['Server', 'Invoice was successfully sent', 200, 'none'],
}

export interface SmartInvoiceResponseInfo {
  status: 'success' | 'error' | 'unknown'
  entity: 'Client' | 'Server' | 'Unknown'
  message: string
  httpStatus: number
  action: Action
}

export function getSmartInvoiceResponseInfo(code: string | number | null | undefined): SmartInvoiceResponseInfo {
  // Own keys only, or 'constructor' would find what objects inherit. Codes are compared as text:
  // 924 and '924' find the same entry, but the number 0 becomes '0' and misses '000'. Null and
  // undefined become words that the table lacks.
  const known = Object.hasOwn(codes, String(code)) ? codes[String(code)] : undefined
  if (!known)
    return { status: 'unknown', entity: 'Unknown', message: 'Unknown response code', httpStatus: 500, action: 'none' }
  const [entity, message, httpStatus, action] = known
  // Errors begin at 400: code 924 has 409 and gives 'error', '000' has 200 and gives 'success'.
  return { status: httpStatus >= 400 ? 'error' : 'success', entity, message, httpStatus, action }
}
