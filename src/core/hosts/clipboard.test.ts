import { expect, it, vi } from 'vitest'
import { copyText } from './clipboard'

it('copies through a field when the clipboard refuses, and fails when that is refused too', async () => {
  vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValue(new Error('Not allowed'))
  let copied: string | undefined
  document.execCommand = () => Boolean((copied = document.querySelector('textarea')?.value))
  expect(await copyText('TPL-1')).toBe('field')
  expect(copied).toBe('TPL-1')

  document.execCommand = () => false
  await expect(copyText('TPL-1')).rejects.toThrow('copy it by hand')
  expect(document.querySelector('textarea')).toBeNull()
})
