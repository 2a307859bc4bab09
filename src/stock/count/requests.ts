import { franchiseSpring, post } from '@/core/requests/http'
import { signature, storeDB } from '@/core/storage/currentSession'

/** Books the counts of a filled-in count template. Only the service reads the workbook. */
export async function postCountWorkbook(workbook: File): Promise<void> {
  const { user, pc } = await signature()
  const form = new FormData()
  form.append('file', workbook)
  form.append('pc', pc)
  form.append('user', user)
  await post(franchiseSpring`stockImport/${await storeDB()}/stockTake`, form, {
    query: { user, pc },
    books: 'Stock take',
  })
}
