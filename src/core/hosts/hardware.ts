/** Printers and scales of the desktop shell. */
export const hardwareBridge = {
  async getPrinters(): Promise<unknown[]> {
    return []
  },
}
