import type { Router } from 'vue-router'
import type { App } from 'vue'
import { settings } from '@/core/requests/settings'
import { version } from '@/core/app/version'

/** Values under these names never leave the device in a report. */
const secretName = /^(pin|otp|auth|authorization|credit_?card)$|password|token$|api[-_]?key$/i
const ignoredFailures = /Loading chunk \d+ failed|ChunkLoadError|NetworkError when attempting to fetch resource/

type ReportedUser = { id?: string | number; username?: string; email?: string }

type Reporting = typeof import('@sentry/vue')
let reporting: Reporting | null = null
let user: ReportedUser | null = null

/** Loads the reporting library after the first screen stands; without a project address nothing is loaded. */
export async function startErrorReports(app: App, router: Router): Promise<void> {
  if (!settings.errorReportingAddress) return
  reporting = await import('@sentry/vue')
  reporting.init({
    app,
    dsn: settings.errorReportingAddress,
    integrations: wasOpenedSignedIn()
      ? []
      : [
          reporting.browserTracingIntegration({ router }),
          reporting.replayIntegration({ beforeAddRecordingEvent: (event) => redact(event) as typeof event }),
        ],
    tracesSampleRate: 0.05,
    replaysSessionSampleRate: 0,
    replaysOnErrorSampleRate: 0.25,
    release: `tessora-core@${version}`,
    environment: 'production',
    // Request data is removed because it holds passwords and business data; the client sets the user's identity itself.
    dataCollection: { userInfo: false, cookies: false, httpHeaders: false, httpBodies: [], urlQueryParams: false },
    beforeSendSpan: (span) => redact(span) as typeof span,
    beforeSend: (event, hint) => {
      const failure = hint.originalException
      const message = (failure instanceof Error ? failure.message : undefined) ?? event.message ?? ''
      return ignoredFailures.test(message) ? null : (redact(event) as typeof event)
    },
  })
  reporting.setUser(user)
}

/** Traces and replays read the browser's timing entries, which keep the page's first address however it is changed later. */
function wasOpenedSignedIn(): boolean {
  return performance.getEntriesByType('navigation').some(({ name }) => hideAuth(name) !== name)
}

export function reportUser(employee: {
  id?: unknown
  UserID?: unknown
  empId?: unknown
  Username?: unknown
  username?: unknown
  Name?: unknown
  name?: unknown
  Email?: unknown
  email?: unknown
}): void {
  user = {
    id: (employee.id ?? employee.UserID ?? employee.empId) as string | undefined,
    username: (employee.Username ?? employee.username ?? employee.Name ?? employee.name) as string | undefined,
    email: (employee.Email ?? employee.email) as string | undefined,
  }
  reporting?.setUser(user)
}

export function forgetReportedUser(): void {
  user = null
  reporting?.setUser(null)
}

export function reportMessage(message: string, tags: Record<string, string>): void {
  reporting?.captureMessage(message, { level: 'error', tags })
}

/** Blanks secret values at any depth, and sign-in records inside addresses. */
export function redact(value: unknown): unknown {
  if (typeof value === 'string') return hideAuth(value)
  if (Array.isArray(value)) return value.map(redact)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, entry]) => [name, secretName.test(name) ? '[REDACTED]' : redact(entry)]),
  )
}

/** An address that signs in carries passwords; no text that leaves the page may repeat them. */
export function hideAuth(text: string): string {
  return text.replace(/([?&#]auth=)[^&#\s]*/gi, '$1[REDACTED]')
}
