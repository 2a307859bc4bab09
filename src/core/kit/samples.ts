export interface Item {
  code: number
  barcode: string
  name: string
  price: number
  quantity: number
  changed: string
}

/** A large shop's catalogue, for the kit's page. */
export const items: Item[] = Array.from({ length: 15_000 }, (_, index) => ({
  code: 1000 + index,
  barcode: String(6001000000000 + index),
  name: `${['Mango Juice', 'Cake Flour', 'Bream', 'Bath Soap'][index % 4]} no. ${index + 1}`,
  price: 7.5 + (index % 90) * 1.25,
  quantity: index % 13,
  changed: '2026-03-09 08:05:00',
}))

/** Stands for a slow service. */
export const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time))
