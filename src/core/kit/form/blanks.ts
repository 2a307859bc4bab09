/**
 * Where a model is trimmed, a field that is drawn anew takes the blank from whoever has typed "New " and goes on with
 * "year". This gives it back.
 */
export function keepBlank(entry: HTMLInputElement | HTMLTextAreaElement, typed: string): void {
  if (entry.value !== typed && entry.value === typed.trim()) entry.value = typed
}
