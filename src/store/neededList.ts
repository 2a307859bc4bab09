import { failureText } from '@/core/failures/errorHandler'
import { getList, type Address } from '@/core/requests/http'

/** A list that other work waits for. Its failure names it, since the user asked for that work and not for the list. */
export async function neededList<Row>(name: string, address: Address): Promise<Row[]> {
  try {
    const list = await getList<Row>(address)
    if (!Array.isArray(list)) throw new Error('The service sent no list.')
    return list
  } catch (cause) {
    throw new Error(`The ${name} could not be loaded. ${failureText(cause)}`, { cause })
  }
}
