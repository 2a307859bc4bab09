import { showWarning } from '@/core/messages/messages'

/** For the `accept` of a chooser, whose "All files" offers more than can be shown and printed. */
export const pictureTypes = ['image/png', 'image/jpeg']

/** Says why a file that is none can't be taken. */
export function isPicture({ type }: File): boolean {
  const isOne = pictureTypes.includes(type)
  if (!isOne) showWarning('Only PNG and JPEG files are allowed.')
  return isOne
}
