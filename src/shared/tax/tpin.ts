/** Letterheads print the number in groups of digits. The register and most accounts have it without the blanks. */
export function asRegistered(tpin: string | null | undefined): string {
  return String(tpin ?? '')
    .trim()
    .replace(/(?<=\d)\s+(?=\d)/g, '')
}
