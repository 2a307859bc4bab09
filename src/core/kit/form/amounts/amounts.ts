export interface AmountLimits {
  decimals: number
  min: number
  max: number
}

/**
 * What was typed as a figure: null when nothing was, and null with a `problem` when it can't be taken. A comma groups
 * thousands in "1,250.50" and is the decimal sign in "12,50". A blank groups them too, as in "1 250,50".
 */
export function readAmount(typed: string, limits: AmountLimits): { amount: number | null; problem: string } {
  const trimmed = typed.trim()
  const text = /^-?[1-9]\d{0,2}(\s\d{3})+([.,]\d*)?$/.test(trimmed) ? trimmed.replaceAll(/\s/g, '') : trimmed
  if (!text) return { amount: null, problem: '' }
  const isGrouped = /^-?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/.test(text)
  // "1,250" of something that is counted to three decimals.
  if (isGrouped && limits.decimals >= 3 && /^-?\d+,\d{3}$/.test(text)) {
    const either = `${text.replace(',', '')} or ${Number(text.replace(',', '.'))}`
    return { amount: null, problem: `Type ${either}, without the comma` }
  }
  const plain = isGrouped ? text.replaceAll(',', '') : text.replace(',', '.')
  const problem = problemOf(plain, limits)
  return { amount: problem ? null : Number(plain), problem }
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
