/** The client's version. `main.ts` tells it, since each file that reads package.json has another name in every version. */
export let version = ''

export function tellVersion(current: string): void {
  version = current
}
