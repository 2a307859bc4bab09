/** A record of the accounting package: its id there, and its name. */
export interface AdapterRef {
  value: string
  name: string
}

/** A figure as its field gives it: null while the field is empty. */
export type Typed = number | null

/** Ends a submission with what the form then says. */
export function demand(isMet: unknown, problem: string): asserts isMet {
  if (!isMet) throw new Error(problem)
}

export function demandStore({ storeDB }: { storeDB: string }): void {
  demand(storeDB, 'Store DB is required.')
}

/** The adapter takes no empty members: they are left out. */
export function filled<Body extends object>(body: Body): Body {
  return Object.fromEntries(Object.entries(body).filter(([, value]) => value !== '' && value !== undefined)) as Body
}

/** None where nothing was typed. A name alone finds no record, and mustn't be dropped as if it had been sent. */
export function refOf(value: string, name: string): AdapterRef | undefined {
  demand(value || !name, `"${name}" needs its value too: the id that it has in the accounting package.`)
  return value ? { value, name } : undefined
}

/** The adapter counts its days in UTC. */
export const todayInUtc = () => new Date().toISOString().slice(0, 10)
