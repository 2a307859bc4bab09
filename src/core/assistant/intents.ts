/**
 * Sorts typed text into an intent by ordered word patterns, and judges separately whether a text
 * deserves the language model. Both functions bring the text to the same lower-case form first,
 * since the patterns know no capitals. They share no state, and the second never looks at the
 * rules, so a caller has to classify first.
 */
export interface Intent {
  type: 'NAVIGATE_BACK' | 'NAVIGATE_FORWARD' | 'NAVIGATE' | 'ACTION' | 'HELP' | 'GREET' | 'GOODBYE' | 'UNKNOWN'
  /** Key of a well-known screen. */
  target?: string
  /** The whole text, where it must name the screen itself. */
  query?: string
  actionId?: string
}

/** The first rule that fits decides. */
const rules: [RegExp, Intent][] = [
  [/\bback\b/, { type: 'NAVIGATE_BACK' }],
  [/\bforward\b/, { type: 'NAVIGATE_FORWARD' }],
  [/(go to|open|navigate to)\s/, { type: 'NAVIGATE' }],
  [/\b(stock|inventory)\b/, { type: 'NAVIGATE', target: 'stock' }],
  [/\bdebtors?\b/, { type: 'NAVIGATE', target: 'debtors' }],
  [/\b(login|sign in)\b/, { type: 'NAVIGATE', target: 'login' }],
  [/\b(dashboard|home)\b/, { type: 'NAVIGATE', target: 'dashboard' }],
  [/\b(logout|log\s+out)\b/, { type: 'ACTION', actionId: 'logout' }],
  [/(toggle|enable|disable)\s+(dark\s*mode|theme)/, { type: 'ACTION', actionId: 'toggleDarkMode' }],
  [/(fill|complete)\s+(form|field)/, { type: 'ACTION', actionId: 'assistForm' }],
  [/\bhelp\b/, { type: 'HELP' }],
  [/\b(hi|hello|hey)\b/, { type: 'GREET' }],
  [/\b(bye|goodbye)\b/, { type: 'GOODBYE' }],
]

/**
 * "Open Stock" meets the verb rule before the one for stock, so it gives NAVIGATE with the query
 * "open stock"; "stock" alone gives the target.
 */
export function classifyIntent(typed: string): Intent {
  const text = plain(typed)
  const intent = rules.find(([words]) => words.test(text))?.[1] ?? { type: 'UNKNOWN' }
  // The rule objects are shared between calls, so the query goes onto a copy.
  return intent.type === 'NAVIGATE' && !intent.target ? { ...intent, query: text } : intent
}

/** Whether a text that fits no rule is worth asking the language model. */
export function isModelQuestion(typed: string): boolean {
  const text = plain(typed)
  const isLong = text.length > 80
  const isAsking = /why|how|explain|compare|summarize|analyze|strategy|recommend|\?/.test(text)
  const isSmallTalk = !isLong && /hi|hello|help|bye/.test(text)
  const isAboutScreens = /stock|inventory|debtor|login|dashboard|open|navigate|go to/.test(text)
  // A screen word outweighs length and question alike: "why is stock low?" gives false.
  return (isLong || isAsking) && !isAboutScreens && !isSmallTalk
}

export const plain = (text: string | null | undefined) => (text ?? '').trim().toLowerCase()
