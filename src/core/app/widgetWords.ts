import { ref } from 'vue'
import type { LocaleInstance } from 'vuetify'
import { en } from 'vuetify/locale'

/** The widgets' own few words, such as "No data available". They are English, so a plain look-up serves. */
export const widgetWords: LocaleInstance = {
  name: 'english',
  current: ref('en'),
  fallback: ref('en'),
  messages: ref({ en }),
  decimalSeparator: ref('.'),
  numericGroupSeparator: ref(','),
  t: (key, ...values) => wordsOf(key).replace(/\{(\d+)\}/g, (_, index: string) => String(values[Number(index)])),
  n: (value) => value.toLocaleString('en'),
  provide: () => widgetWords,
}

/** A key reads "$vuetify.input.clear"; any other text stands for itself. */
function wordsOf(key: string): string {
  const [owner, ...path] = key.split('.')
  if (owner !== '$vuetify') return key
  return String(
    path.reduce<unknown>((words, step) => (words as Record<string, unknown> | undefined)?.[step], en) ?? key,
  )
}
