import { onScopeDispose, reactive, ref } from 'vue'

/** The seconds until something may be done again, such as asking for another code. It ends with its screen. */
export function useCountdown() {
  const secondsLeft = ref(0)
  let timer = 0
  const stop = () => window.clearInterval(timer)
  onScopeDispose(stop)

  function start(seconds: number) {
    stop()
    secondsLeft.value = seconds
    timer = window.setInterval(() => {
      secondsLeft.value = Math.max(0, secondsLeft.value - 1)
      if (secondsLeft.value === 0) stop()
    }, 1000)
  }
  return reactive({ secondsLeft, start })
}
