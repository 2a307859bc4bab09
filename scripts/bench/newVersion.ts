/*
 * Builds the client a second time with one title altered, and weighs the files that differ from
 * the build in the stage's folder. That build must exist beforehand, or every file would count as
 * changed.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { extname } from 'node:path'
import { build, type Plugin } from 'vite'
import { kilobytes, outDir as current, type Figure } from './stage.ts'

const next = '.cache/bench-next'

/** What a device that has the current version loads for one in which a word of one screen differs. */
export async function newVersion(): Promise<Figure[]> {
  await build({ build: { outDir: next }, logLevel: 'warn', plugins: [otherWord] })
  // An empty extension is falsy, which drops folders from the recursive listing.
  const files = readdirSync(next, { recursive: true, encoding: 'utf8' }).filter(extname)
  const changed = files.filter((file) => !isSame(file))
  // Without this, a replacement that found nothing would weigh 0 KB and pass.
  if (changed.length === 0) throw new Error('The new version has no other word')
  return [
    { figure: 'New version with one changed word (gzip)', value: kilobytes(changed, next), limit: 50, unit: 'KB' },
  ]
}

/**
 * A file whose name is new counts as changed, even if its content isn't.
 */
const isSame = (file: string) =>
  existsSync(`${current}/${file}`) && readFileSync(`${current}/${file}`).equals(readFileSync(`${next}/${file}`))

const otherWord: Plugin = {
  name: 'other-word',
  enforce: 'pre',
  transform: {
    filter: { id: /ItemBarcodes\.vue$/ },
    // Only the first match is replaced.
    handler: (code) => code.replace('title="', 'title="Other '),
  },
}
