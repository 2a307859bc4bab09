/**
 * What a page of the manual is made of. In any text, **two asterisks** set the words of a button or a field in bold, and
 * [a label](/path) is a link to a screen.
 */
export interface HelpPage {
  title: string
  blocks: Block[]
}

export type Block =
  | { kind: 'paragraph' | 'heading' | 'subheading' | 'notice' | 'tip'; text: string }
  | { kind: 'steps' | 'bullets'; items: string[] }
  | { kind: 'table'; columns: string[]; rows: string[][] }
  | { kind: 'action'; label: string; path: string }

export const paragraph = (text: string): Block => ({ kind: 'paragraph', text })
export const heading = (text: string): Block => ({ kind: 'heading', text })
export const subheading = (text: string): Block => ({ kind: 'subheading', text })
/** Says which right a screen needs. */
export const notice = (text: string): Block => ({ kind: 'notice', text })
export const tip = (text: string): Block => ({ kind: 'tip', text })
export const steps = (...items: string[]): Block => ({ kind: 'steps', items })
export const bullets = (...items: string[]): Block => ({ kind: 'bullets', items })
export const table = (columns: string[], ...rows: string[][]): Block => ({ kind: 'table', columns, rows })
export const action = (label: string, path: string): Block => ({ kind: 'action', label, path })

/** Bullets that each explain a term. */
export function terms(explanations: Record<string, string>): Block {
  return bullets(...Object.entries(explanations).map(([term, explanation]) => `**${term}** – ${explanation}`))
}

export function screens(...rows: [name: string, path: string, purpose: string][]): Block {
  const cells = rows.map(([name, path, purpose]) => [name, purpose, `[Open](${path})`])
  return table(['Screen', 'What It Does', 'Go To'], ...cells)
}

export interface TextPart {
  text: string
  isBold?: boolean
  path?: string
}

export function partsOf(text: string): TextPart[] {
  return text
    .split(/(\*\*.+?\*\*|\[[^\]]+\]\([^)]+\))/)
    .filter(Boolean)
    .map((part) => {
      if (part.startsWith('**')) return { text: part.slice(2, -2), isBold: true }
      const [, label, path] = /^\[(.+)\]\((.+)\)$/.exec(part) ?? []
      return label ? { text: label, path } : { text: part }
    })
}
