export interface AmountLimits {
  decimals: number
  min: number
  max: number
}

/** What was typed as a figure: null when nothing was, and null with a `problem` when it can't be taken. */
export function readAmount(typed: string, limits: AmountLimits): { amount: number | null; problem: string } {
  const text = typed.trim()
  if (!text) return { amount: null, problem: '' }
  const plain = withPoint(text, limits.decimals)
  const problem = problemOf(plain, limits)
  return { amount: problem ? null : Number(plain), problem }
}

/** A comma groups thousands in "1,250.50" and is the decimal sign in "12,50". Where it could be either, it stays. */
function withPoint(text: string, decimals: number): string {
  const isGrouped = /^-?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/.test(text)
  if (!isGrouped) return text.replace(',', '.')
  const couldBeFraction = decimals >= 3 && /^-?\d+,\d{3}$/.test(text)
  return couldBeFraction ? text : text.replaceAll(',', '')
}

function problemOf(text: string, { decimals, min, max }: AmountLimits): string {
  if (!/^-?(\d+\.?\d*|\.\d+)$/.test(text)) return `Enter a number such as ${decimals ? '1250.5' : '1250'}`
  const excess = outOfBounds(Number(text), { min, max })
  if (excess) return excess
  const places = (text.split('.')[1] ?? '').replace(/0+$/, '').length
  if (places <= decimals) return ''
  return decimals ? `At most ${decimals} decimal ${decimals === 1 ? 'place' : 'places'}` : 'Whole numbers only'
}

export function outOfBounds(amount: number, { min = -Infinity, max = Infinity }: Partial<AmountLimits>): string {
  if (amount > max) return `At most ${inWords(max)}`
  return amount < min ? `At least ${inWords(min)}` : ''
}

const inWords = (limit: number) => limit.toLocaleString('en-US', { maximumFractionDigits: 6 })
