/** The notice of a failure that no caller told comes up a moment after the action has failed: this waits for that moment. */
export function noticesShown(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve))
}
