import { existsSync, readFileSync, statSync } from 'node:fs'
import { dirname, join, relative, resolve, sep } from 'node:path'
import { fileURLToPath } from 'node:url'

/** The lint rules that keep imports pointing one way: areas → shared → store → core, and never in a circle. */

const root = fileURLToPath(new URL('../..', import.meta.url))

/** From the ground up. Every other folder of `src` is an area, so a new one is held from its first file on. */
const floors = ['core', 'store', 'shared']
const areaFloor = floors.length

export const importRules = {
  rules: {
    'one-way': importRule(({ from, to }) => wrongWay(from, to)),
    'no-circle': importRule(({ from, to, node }) => {
      const circle = runsAtLoad(node) && wayBetween(to, from)
      return circle && `These files import each other: ${[from, ...circle].map(nameOf).join(' → ')}.`
    }),
  },
}

/** A rule that judges every way to name another file: `import`, `export from`, `import()` and `import()` as a type. */
function importRule(problemOf) {
  return {
    create(context) {
      function judge(node) {
        const { source } = node
        const written = source?.value ?? source?.quasis?.[0].value.cooked
        const to = typeof written === 'string' && fileOf(written, context.filename)
        const message = to && problemOf({ from: context.filename, to, node })
        if (message) context.report({ node: source, message })
      }
      return {
        'ImportDeclaration, ExportNamedDeclaration, ExportAllDeclaration, ImportExpression, TSImportType': judge,
      }
    },
  }
}

function wrongWay(from, to) {
  const [importer, imported] = [placeOf(from), placeOf(to)]
  if (imported.isForTests) return importer.isForTests ? null : 'Only tests import the demo and what serves tests.'
  if (importer.isForTests && imported.floor > areaFloor) return null
  if (importer.folder === 'testing' || importer.folder === imported.folder || importer.floor > imported.floor)
    return null
  if (importer.floor === imported.floor) return 'An area never imports another: move what both need to src/shared.'
  return `Imports point one way, areas → shared → store → core: ${importer.folder} can't import ${imported.folder}.`
}

function placeOf(file) {
  const [top, folder, ...rest] = nameOf(file).split('/')
  const isForTests = top !== 'src' || folder === 'testing' || file.endsWith('.test.ts')
  // The files directly in `src` start the client and join the areas.
  if (rest.length === 0) return { folder: 'the start', floor: areaFloor + 1, isForTests }
  return { folder, floor: floors.includes(folder) ? floors.indexOf(folder) : areaFloor, isForTests }
}

/** Types vanish in the build and `import()` runs later: neither can meet a module that is half loaded. */
function runsAtLoad({ type, importKind, exportKind }) {
  return type.endsWith('Declaration') && importKind !== 'type' && exportKind !== 'type'
}

function wayBetween(start, goal, seen = new Set()) {
  if (start === goal) return [goal]
  if (seen.has(start)) return null
  seen.add(start)
  for (const next of loadedBy(start)) {
    const way = wayBetween(next, goal, seen)
    if (way) return [start, ...way]
  }
  return null
}

const knownImports = new Map()

function loadedBy(file) {
  const changedAt = statSync(file, { throwIfNoEntry: false })?.mtimeMs
  if (!changedAt || !/\.(ts|vue)$/.test(file)) return []
  if (knownImports.get(file)?.changedAt !== changedAt) {
    const lines = readFileSync(file, 'utf8').matchAll(/^(?:import|export) (?!type )(?:[\w\s,{}*]+ from )?'([^']+)'/gm)
    knownImports.set(file, { changedAt, files: [...lines].map(([, written]) => fileOf(written, file)).filter(Boolean) })
  }
  return knownImports.get(file).files
}

/** Null for a package, and for what is no code. */
function fileOf(written, importer) {
  let path
  if (written.startsWith('.')) path = resolve(dirname(importer), written)
  else if (written.startsWith('@/')) path = join(root, 'src', written.slice('@/'.length))
  else if (written.startsWith('@demo/')) path = join(root, 'demo', written.slice('@demo/'.length))
  else return null
  if (/\.(css|json)$/.test(path)) return null
  return existsSync(`${path}.ts`) ? `${path}.ts` : path
}

function nameOf(file) {
  return relative(root, file).split(sep).join('/')
}
