import { ask } from '@/core/dialogs/questions'

/** A change of somebody's access is told in a dialog, which nobody misses. Nothing waits for it to be closed. */
export function tellDone(text: string, title = 'Success!'): void {
  void ask({ title, text, icon: 'success', cancel: false })
}
