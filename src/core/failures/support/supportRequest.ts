/*
 * Puts together the text of a support ticket: the user's note first, if there is one, then the
 * technical facts of the failure and a short summary.
 */
import { pageAddress, type NormalizedError } from '../classify'

/** Who asks for support, and what for. */
export interface SupportContact {
  title: string
  description: string
  phone: string
  contactName: string
  contactPosition: string
}

export const noContact: SupportContact = { title: '', description: '', phone: '', contactName: '', contactPosition: '' }

export function buildTicketDescription(record: NormalizedError, userText = ''): string {
  const note = userText.trim()
  // Takes the first four lines that aren't blank: "A", "", "B", "C", "D", "E" becomes A to D.
  const summary = (record.serverMessage || record.userMessage || 'No server summary provided.')
    .split(/\n+/)
    .map((line) => line.trim())
    .filter(Boolean)
    .slice(0, 4)
    .join('\n')
  // Page, endpoint and status keep their line with "N/A" when unknown; the two ids appear only
  // when present.
  const technical = [
    'Technical details (for support):',
    `- Page: ${pageAddress() || 'N/A'}`,
    `- API endpoint: ${record.endpoint || 'N/A'}`,
    `- HTTP status: ${record.status ?? 'N/A'}`,
    ...(record.requestId ? [`- Request ID: ${record.requestId}`] : []),
    ...(record.cfRay ? [`- Cloudflare Ray: ${record.cfRay}`] : []),
    '',
    'Error summary:',
    summary || 'No additional error details provided.',
  ].join('\n')
  return `${note ? `${note}\n\n---\n` : ''}${technical}`.trim()
}
