/** What a colour says about a value, a status or a row. It always goes with a word. */
export type Tone = 'good' | 'warning' | 'bad' | 'info' | 'muted'

const themeColors: Record<Tone, string> = {
  good: 'success',
  warning: 'warning',
  bad: 'error',
  info: 'info',
  muted: 'secondary',
}

/** Gives an element the variable `--tone`, for its styles to use as `rgb(var(--tone))`. */
export const toneStyle = (tone: Tone | undefined) => tone && { '--tone': `var(--v-theme-${themeColors[tone]})` }
