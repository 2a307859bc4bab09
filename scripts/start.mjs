import { installPackages } from './ready.mjs'

// `npm start`: the client with the demo services and the demo shop, on one address.
installPackages()
const { createServer } = await import('vite')
const server = await createServer()
await server.listen()

console.log(`
  Tessora Back Office   ${server.resolvedUrls.local[0]}

  Account    demo@mulonga.example, password demo
  Employee   1234 Chanda, manager      2345 Bwalya, supervisor    3456 Mutinta, storeman
             4567 Joseph, cashier      5678 Natasha, manager with a second factor (code 123456)
  Support    code 12345
  Technician code 24680, for the advanced settings
`)
