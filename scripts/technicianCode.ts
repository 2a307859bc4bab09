/** `npm run technician-code` asks for the technician's code and prints the line for `settings.js`. */
import { createInterface } from 'node:readline/promises'
import { hashOf } from '../src/settings/advanced/codeHash.ts'

// Asked for, not given as an argument, so that it stays out of the shell's history.
const terminal = createInterface({ input: process.stdin, output: process.stderr })
const code = await terminal.question("The technician's code: ")
terminal.close()

if (code) console.log(`technicianCodeHash: '${await hashOf(code)}',`)
else process.exitCode = 1
