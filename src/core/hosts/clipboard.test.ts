/*
 * Drives copyText with the browser's copy functions replaced, once so that the clipboard refuses
 * and once so that the text arrives late.
 */
import { expect, it, vi } from 'vitest'
import { copyText } from './clipboard'

it('copies through a field when the clipboard refuses, and fails when that is refused too', async () => {
  vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValue(new Error('Not allowed'))
  let copied: string | undefined
  // Reads the field at the moment of the copy command, since copyText removes it again before it
  // settles.
  document.execCommand = () => Boolean((copied = document.querySelector('textarea')?.value))
  expect(await copyText('TPL-1')).toBe('field')
  expect(copied).toBe('TPL-1')

  document.execCommand = () => false
  await expect(copyText('TPL-1')).rejects.toThrow('copy it by hand:\nTPL-1')
  expect(document.querySelector('textarea')).toBeNull()
})

it('starts to copy within the press, while the text is still on its way', async () => {
  type Items = Record<string, Promise<Blob>>
  const started: Items[] = []
  vi.stubGlobal('ClipboardItem', function (items: Items) {
    started.push(items)
  })
  Object.assign(navigator.clipboard, { write: () => started.at(-1)!['text/plain'] })
  let arrive = (_text: string) => {}
  const copying = copyText(new Promise((resolve) => (arrive = resolve)))
  // Checked before `arrive` runs: the clipboard item must exist while its text is still pending.
  expect(started).toHaveLength(1)
  arrive('https://pay.example/1')
  expect(await copying).toBe('clipboard')

  // The text's own failure comes through, not the advice to copy by hand.
  await expect(copyText(Promise.reject(new Error('Not signed')))).rejects.toThrow('Not signed')
})
