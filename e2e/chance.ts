/** Chooses by chance, but for one number always the same: `oneOf(['Tab', 'Enter'])` */
export function chooser(state: number) {
  return <Choice>(choices: readonly Choice[]): Choice => {
    state = (state * 48_271) % 2_147_483_647
    return choices[state % choices.length]!
  }
}
