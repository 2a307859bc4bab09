/*
 * Wraps the debug object that the deep link service puts on `window` near the end of its start, so
 * that a call made earlier gives a plain answer instead of throwing. The two reads fall back to an
 * object with `error`. The actions go through `attempt`, which turns a missing debug object or a
 * failure into `success: false`.
 */
import { copyText } from '@/core/hosts/clipboard'
import type { DeepLinkAuthRecord, DeepLinkDebug, TestLinkOptions } from './deepLinks'
import { messageOf } from '@/core/failures/messageOf'

interface TestResult {
  success: boolean
  message?: string
  error?: string
  link?: string
  instructions?: string
}

declare global {
  interface Window {
    deepLinkTester?: typeof deepLinkTester
  }
}

const unavailable = 'Deep link testing not available'

/** `deepLinkTester.runTests()` on the console tries links without a companion app. */
export const deepLinkTester = {
  isTestAvailable: () => Boolean(window.deepLinkDebug),
  getStatus: () => window.deepLinkDebug?.getStatus() ?? { error: unavailable },
  generateTestLink: (options?: TestLinkOptions) =>
    window.deepLinkDebug?.generateTestLink(options) ?? { error: unavailable },

  simulateLogin: (record: DeepLinkAuthRecord) =>
    attempt(async (debug) => {
      // Returns before the sign-in has run, so success means only that it was started. A refusal
      // is shown to the user as an error message and doesn't reach this result.
      debug.simulateDeepLink(record)
      return { success: true, message: 'Deep link simulation triggered' }
    }),

  copyTestLinkToClipboard: (options?: TestLinkOptions) =>
    attempt(async (debug) => {
      const { link } = debug.generateTestLink(options)
      await copyText(link)
      return { success: true, message: 'Test link copied to clipboard', link }
    }),

  openTestLink: (options?: TestLinkOptions) =>
    attempt(async (debug) => {
      const { link } = debug.generateTestLink(options)
      // Asked only after the link is made, so that the refusal can still carry it.
      if (!window.shellBridge?.openExternal)
        return {
          success: false,
          error: 'Links open outside only in the desktop app',
          link,
          instructions: 'Copy this link and open it manually',
        }
      await window.shellBridge.openExternal(link)
      return { success: true, message: 'Test link opened', link }
    }),

  /** The last test starts a real sign-in with a record that no service knows. */
  async runTests() {
    const record = {
      mobileUser: { id: 'test-user', username: 'test' },
      store: { StoreDB: 'TESTDB', StoreName: 'Test Store' },
      user: { id: 'test-user', name: 'Test User' },
    }
    const status = deepLinkTester.getStatus()
    const link = deepLinkTester.generateTestLink()
    const login = await deepLinkTester.simulateLogin(record as unknown as DeepLinkAuthRecord)
    // The first two answers hold the key `error` only when the debug object is missing, so its
    // presence alone decides.
    const tests = [
      { name: 'Status Check', success: !('error' in status), data: status },
      { name: 'Generate Test Link', success: !('error' in link), data: link },
      { name: 'Simulate Login', success: login.success, data: login },
    ]
    console.table(tests)
    return { timestamp: new Date().toISOString(), tests }
  },
}

async function attempt(work: (debug: DeepLinkDebug) => Promise<TestResult>): Promise<TestResult> {
  if (!window.deepLinkDebug) return { success: false, error: unavailable }
  try {
    // Without `await` a rejected promise would leave the function before `catch` could turn it
    // into a result.
    return await work(window.deepLinkDebug)
  } catch (error) {
    return { success: false, error: messageOf(error) }
  }
}
