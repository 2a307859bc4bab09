/** `npm run templates` writes the empty workbooks that users download into `public/files`; name some to write only those. */
import writeExcelFile from 'write-excel-file/node'
import { workbookTemplates, type WorkbookTemplate } from '../src/shared/workbooks/templates.ts'

const named = process.argv.slice(2)
for (const [name, template] of Object.entries<WorkbookTemplate>(workbookTemplates)) {
  if (!named.length || named.includes(name)) await write(template)
}

/** The headers only: a service would take a sample row, or a row of formatted empty cells, for data. */
async function write({ file, headers }: WorkbookTemplate) {
  const head = headers.map((value) => ({ value, fontWeight: 'bold' as const }))
  const columns = headers.map(({ length }) => ({ width: Math.max(18, length + 4) }))
  await writeExcelFile([head], { sheet: 'Sheet1', columns, stickyRowsCount: 1 }).toFile(`public/files/${file}`)
  console.log(`public/files/${file}`)
}
