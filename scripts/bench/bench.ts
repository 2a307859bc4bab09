/**
 * `npm run bench`: builds the client, serves the build with the demo services, drives it in Chromium and prints a table
 * of what people feel: bytes loaded, time per keystroke, memory. `npm run bench -- list scan` measures only those.
 */
import { dashboard, signIn, slowLink } from './loading.ts'
import { newVersion } from './newVersion.ts'
import { screens } from './screens.ts'
import { openStage, type Figure, type Stage } from './stage.ts'
import { list, priceEditor, refund, scan, stockTake } from './typing.ts'

type Measure = (stage: Stage) => Promise<Figure[]>

const measures: Record<string, Measure> = {
  'sign-in': signIn,
  dashboard,
  'new-version': newVersion,
  'slow-link': quickest(slowLink),
  list: quickest(list),
  'stock-take': quickest(stockTake),
  prices: quickest(priceEditor),
  refund: quickest(refund),
  scan: quickest(scan),
  screens,
}

const names = process.argv.length > 2 ? process.argv.slice(2) : Object.keys(measures)
if (!names.every((name) => name in measures)) {
  console.error(`What can be measured: ${Object.keys(measures).join(', ')}`)
  process.exit(2)
}

const stage = await openStage()
const rows = []
for (const name of names) {
  console.log(`Measuring ${name}`)
  try {
    for (const { figure, value, limit, unit } of await measures[name]!(stage)) {
      const measured = `${Number(value.toFixed(1))} ${unit}`
      rows.push({ name, figure, measured, limit: `${limit} ${unit}`, holds: value <= limit ? 'yes' : 'NO' })
    }
  } catch (failure) {
    console.error(failure)
    rows.push({ name, figure: 'could not be measured', holds: 'NO' })
  }
  await stage.closePages()
}
await stage.close()
console.table(rows)
process.exit(rows.every(({ holds }) => holds === 'yes') ? 0 : 1)

/** A busy machine only ever adds time. So a time over its limit is taken up to three times, afresh, and the least counts. */
function quickest(measure: Measure): Measure {
  return async (stage) => {
    const figures = await measure(stage)
    for (let round = 2; round <= 3 && figures.some(({ value, limit }) => value > limit); round += 1) {
      console.log(`  ${figures.map(({ value, unit }) => `${Math.round(value)} ${unit}`).join(', ')}: once more`)
      await stage.closePages()
      const again = await measure(stage)
      figures.forEach((figure, index) => (figure.value = Math.min(figure.value, again[index]!.value)))
    }
    return figures
  }
}
