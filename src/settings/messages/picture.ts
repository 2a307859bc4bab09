/*
 * Saves the picture of a message as a PNG file, by a way that depends on the device. On Android
 * and iOS the phone code is loaded when needed and the user is told where the file went; elsewhere
 * the file is opened. A failure on either way ends in one error message.
 */
import { ask } from '@/core/dialogs/questions'
import { openFile, plainName } from '@/core/hosts/files'
import { phonePlatform } from '@/core/hosts/host'
import { throwErr } from '@/core/messages/messages'
import { fileFromBase64 } from '@/core/values/base64'
import type { StoreMessage } from '@/store/franchise/activity'

const type = 'image/png'

export async function downloadPicture({ id, image = '' }: StoreMessage): Promise<void> {
  const name = plainName(`image_${id}.png`)
  try {
    const picture = fileFromBase64(image, type)
    // Both ways are awaited, or their failures would miss the catch below.
    if (phonePlatform() === 'android' || phonePlatform() === 'ios') await saveOnPhone(picture, name)
    else await openFile(picture, name)
  } catch (error) {
    console.warn('A picture could not be saved:', error)
    await throwErr('Could not download the image', 'Download Failed')
  }
}

/** A phone shows no download of its own, so the user is told where the picture is. */
async function saveOnPhone(picture: Blob, name: string): Promise<void> {
  const phone = await import('@/core/hosts/phoneFiles')
  const isAndroid = phonePlatform() === 'android'
  await (isAndroid ? phone.saveDirectToAndroidDownloads(picture, name, type) : phone.saveToDocuments(picture, name))
  const text = `${name} saved to ${isAndroid ? 'Downloads folder' : 'Files app'}`
  // Not awaited, so the save counts as done while the message is still showing.
  void ask({ title: 'Download Complete', text, icon: 'success', cancel: false, closeAfter: 2000 })
}
