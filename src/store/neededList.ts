import { tellInPlace } from '@/core/failures/errorHandler'
import { getList, type Address } from '@/core/requests/http'

/** A list that other work waits for. Its failure names it, since the user asked for that work and not for the list. */
export async function neededList<Row>(name: string, address: Address): Promise<Row[]> {
  try {
    return await getList<Row>(address)
  } catch (cause) {
    throw new Error(`The ${name} could not be loaded. ${tellInPlace(cause)}`, { cause })
  }
}
