/** Which key starts which function of the store's tills. Beside the functions it holds its `id` and a `PC`. */
export type ShortcutKeyMap = Record<string, string | number | null>

/** The functions that can be given a key, by group: the service's field, and its label. */
export const shortcutGroups: Record<string, Record<string, string>> = {
  'Payment Methods': {
    Cash: 'Cash Payment',
    Card: 'Card Payment',
    Account: 'Account Payment',
    cgratePay: 'Trellan Payment',
    splitPay: 'Split Payment',
  },
  'Table Management': { LoadTable: 'Load Table', SaveTable: 'Save Table' },
  Operations: { Void: 'Void Last Item', Refund: 'Refund', Reprint: 'Reprint', Payment: 'Payment' },
  'System Functions': {
    CashUp: 'Cash Up',
    MoneyToSafe: 'Money to Safe',
    OpenDrwer: 'Open Drawer',
    PaySupplier: 'Pay Supplier',
  },
  Navigation: { ExitPos: 'Exit POS', LogOff: 'Log Out' },
}

export const shortcutLabels: Record<string, string> = Object.assign({}, ...Object.values(shortcutGroups))
/** As the screen calls it. */
export const functionName = (field: string) => shortcutLabels[field] ?? field

/** Not shown, and emptied by every save. */
const hiddenFields = [
  'FastLine',
  'layBuyPay',
  'PreCashUp',
  'PriceCheck',
  'forexPay',
  'CashBack',
  'Supervisor',
  'Undo',
  'PriceChange',
  'ReprintOther',
  'PayoutCheck',
  'PC',
  'VoidAll',
  'chequePay',
]

/** No two functions that are saved share a key. */
const defaultMap: ShortcutKeyMap = {
  Account: 'F4',
  FastLine: '',
  Reprint: 'PRINTSCREEN',
  splitPay: 'F6',
  LoadTable: 'TAB',
  Cash: 'F2',
  layBuyPay: 'F7',
  PreCashUp: '',
  PriceCheck: 'SLASH',
  LogOff: 'HOME',
  forexPay: 'F8',
  PriceChange: 'F9',
  CashBack: '',
  Void: 'BACKSPACE',
  Supervisor: '',
  MoneyToSafe: 'PAGE_DOWN',
  ExitPos: 'ESCAPE',
  cgratePay: 'F5',
  OpenDrwer: 'F11',
  Undo: 'F12',
  PaySupplier: '',
  CashUp: 'F12',
  Card: 'F3',
  ReprintOther: 'SCROLL_LOCK',
  PayoutCheck: '',
  Payment: 'SPACE',
  PC: 'Online',
  Refund: 'END',
  SaveTable: 'INSERT',
  VoidAll: 'DELETE',
  chequePay: 'F9',
}

/** The keys that tills know, by key code. */
export const keyNames: Record<number, string> = {
  ...Object.fromEntries(Array.from({ length: 12 }, (_, index) => [112 + index, `F${index + 1}`])),
  8: 'BACKSPACE',
  9: 'TAB',
  13: 'ENTER',
  17: 'CTRL',
  19: 'PAUSE',
  20: 'CAPSLOCK',
  27: 'ESCAPE',
  32: 'SPACE',
  33: 'PAGE_UP',
  34: 'PAGE_DOWN',
  35: 'END',
  36: 'HOME',
  37: 'ARROW_LEFT',
  38: 'ARROW_UP',
  39: 'ARROW_RIGHT',
  40: 'ARROW_DOWN',
  44: 'PRINTSCREEN',
  45: 'INSERT',
  46: 'DELETE',
  145: 'SCROLL_LOCK',
  191: 'SLASH',
}

export function keyOf(map: ShortcutKeyMap, field: string): string {
  const value = map[field]
  return typeof value === 'string' ? value.trim() : ''
}

export function holdersOf(map: ShortcutKeyMap, key: string): string[] {
  return key ? Object.keys(map).filter((field) => keyOf(map, field) === key) : []
}

/** The `id` stays through both of these, since it tells the service which map to replace. */
export const withDefaults = (map: ShortcutKeyMap): ShortcutKeyMap => ({ ...defaultMap, ...idOf(map) })
export const cleared = (map: ShortcutKeyMap): ShortcutKeyMap => ({ ...emptied(Object.keys(map)), ...idOf(map) })

/** As the service takes it: every value as text. */
export function readyToSave(map: ShortcutKeyMap): ShortcutKeyMap {
  const texts = Object.entries(map).map(([field, value]) => [field, String(value || '').trim()])
  return { ...Object.fromEntries(texts), ...emptied(hiddenFields) }
}

/** Each key that several functions hold, with those functions; empty when there is none. */
export function duplicatesIn(map: ShortcutKeyMap): string {
  const keys = new Set(Object.keys(map).map((field) => keyOf(map, field)))
  return [...keys]
    .filter((key) => holdersOf(map, key).length > 1)
    .map((key) => `"${key}": ${holdersOf(map, key).map(functionName).join(', ')}`)
    .join('; ')
}

const idOf = ({ id }: ShortcutKeyMap): ShortcutKeyMap => (id === undefined ? {} : { id })
const emptied = (fields: string[]) => Object.fromEntries(fields.map((field) => [field, '']))
