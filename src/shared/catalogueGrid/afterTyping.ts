import { reactive } from 'vue'
import { isStillComing, whenLanded } from '@/core/scanner/turns'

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
    if (!isStillComing()) return void (await send())
    waiting.isBusy = true
    const hasLanded = await whenLanded()
    waiting.isBusy = false
    if (hasLanded) (target as HTMLFormElement).requestSubmit()
  }

  return waiting
}
