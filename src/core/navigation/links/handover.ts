import type { RouteName } from '../destination'

/**
 * Records that one screen hands to the next in memory: `handOver('resume-saved-grv', voucher)` before the navigation,
 * `handedOver('resume-saved-grv')` on the screen. They outlive "back" and end with the page or the store.
 */
const records = new Map<string, unknown>()

export function handOver(route: RouteName, record: unknown): void {
  records.set(route, record)
}

export function handedOver<Value>(route: RouteName): Value | undefined {
  return records.get(route) as Value | undefined
}

export function forgetHandovers(): void {
  records.clear()
}
