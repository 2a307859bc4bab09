/** The first of many lines and how many more there are, for the text of a question. */
export function shortList(lines: readonly string[], most = 8): string[] {
  const more = lines.length - most
  return more > 0 ? [...lines.slice(0, most), `and ${more} more`] : [...lines]
}
