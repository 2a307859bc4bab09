import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { Doubt } from '@/core/dialogs/doubts'
import type { StockItemRecord, StockSettingRecord } from '@/store/catalogue/stockItem'
import { getters } from '@/store/store'
import { readItems } from './requests'
import { flagLabels, type Change, type FlagUpdate, type Scope } from './updates'

type Replacement = Exclude<Change, { type: 'priceChange' }>

const replaced: Record<Replacement['type'], string> = {
  printer: 'printers',
  cookingLink: 'cooking links',
  taxLabel: 'tax labels',
  itemFlags: 'settings',
}

/**
 * All items get the same, and nobody knows afterwards which of them were exempt. The category may still be the one that was
 * chosen for another tab.
 */
export async function losses(change: Replacement, scope: Scope): Promise<Doubt | undefined> {
  const items = await readItems(scope)
  const all = (items ?? []).flatMap((item) => lostBy(item, change).map((value) => ({ value, item })))
  const lost = [...new Set(all.map(({ value }) => value))].map((name) => {
    const [first, ...others] = all.filter(({ value }) => value === name)
    return `${name}: ${first!.item.Description}${others.length ? ` and ${others.length} more` : ''}`
  })
  const isKnown = items && (!items.length || items.some(({ StockSetting }) => StockSetting))
  if (isKnown && !lost.length) return undefined
  const what = replaced[change.type]
  const text = `All ${what} become what stands here`
  return {
    title: `Replace all ${what}?`,
    text: lost.length
      ? `${text}. What these items have now is lost:\n${lost.join('\n')}`
      : `${text}, whatever the items have now.`,
    confirm: 'Update All the Same',
    cancel: 'Back',
    danger: true,
  }
}

/** What the item has in place of the new value, in words. */
function lostBy(item: StockItemRecord, change: Replacement): string[] {
  const { TaxLabels, StockSetting } = item
  if (change.type === 'taxLabel') return TaxLabels && TaxLabels !== change.taxCode ? [taxName(TaxLabels)] : []
  if (change.type === 'itemFlags') {
    const names = Object.keys(heldAs) as (keyof FlagUpdate)[]
    return names.filter((name) => loses(item, name, change.flagUpdate)).map((name) => flagLabels[name])
  }
  const isPrinter = change.type === 'printer'
  const held = toNumber(isPrinter ? StockSetting?.Printer : StockSetting?.CookingLink)
  if (!held || held === toNumber(isPrinter ? change.Printer : change.cookingLink)) return []
  return [isPrinter ? `Printer ${held}` : 'Cooking Link']
}

function taxName(label: string): string {
  const tax = getters.getTaxLabels.find(({ TaxLabel }) => TaxLabel === label)
  return tax ? phrase`${tax.TaxName} (${label})` : label
}

const heldAs: Record<keyof FlagUpdate, keyof StockSettingRecord> = {
  scaleItem: 'Scale',
  askForDescription: 'askForDesc',
  askForPrice: 'AskForPrice',
  getQtyFromPrice: 'getQtyFromPrice',
  emptyItem: 'Empty',
  serviceItem: 'NonStock',
  weighedBC: 'WeighedBC',
  bestBefore: 'BB',
  hotKey: 'hotKey',
}

/**
 * An update sets all settings, also those that nobody ticked: whoever lets a butchery ask for prices would empty its scales.
 * Each item has a button of its own on the scale, so another one is a loss too.
 */
function loses({ StockSetting }: StockItemRecord, name: keyof FlagUpdate, flags: FlagUpdate): boolean {
  const held = StockSetting?.[heldAs[name]]
  if (!isSet(held) && toNumber(held) <= 0) return false
  return name === 'hotKey' ? toNumber(held) !== flags.hotKey : !flags[name]
}
