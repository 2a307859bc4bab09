import { franchiseSpring, post } from '@/core/requests/http'
import { signature, storeDB } from '@/core/storage/currentSession'

/** Books the counts of a filled-in count template. Only the service reads the workbook. */
export async function postCountWorkbook(workbook: File): Promise<void> {
  // Read before it is sent: a file that was saved again since it was chosen would look like a lost connection.
  const content = await workbook.arrayBuffer().catch((cause: unknown) => {
    throw new Error(`${workbook.name} has changed since it was chosen. Please choose it again.`, { cause })
  })
  const { user, pc } = await signature()
  const form = new FormData()
  form.append('file', new File([content], workbook.name, { type: workbook.type }))
  form.append('pc', pc)
  form.append('user', user)
  await post(franchiseSpring`stockImport/${await storeDB()}/stockTake`, form, {
    query: { user, pc },
    books: 'Stock take',
  })
}
