import { reactive } from 'vue'
import { whenDrawn } from '@/core/scanner/scans'
import { isTypingQueued } from '@/core/scanner/turns'

/**
 * On a slow line the last code may still be looked up when the form is sent, and the figure typed after it waits for its
 * field. The form is sent once that stands there, and has been checked like the others:
 *
 *     const finalizing = afterTyping(finalize)
 *     <form @submit.prevent="finalizing.run">
 */
export function afterTyping(send: () => unknown) {
  const waiting = reactive({ isBusy: false, run })

  async function run({ target }: Event): Promise<void> {
    if (waiting.isBusy) return
    if (!isTypingQueued()) return void (await send())
    waiting.isBusy = true
    while (isTypingQueued()) await whenDrawn()
    waiting.isBusy = false
    ;(target as HTMLFormElement).requestSubmit()
  }

  return waiting
}
