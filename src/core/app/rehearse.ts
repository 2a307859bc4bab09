import { getCurrentInstance, h, render, type Component } from 'vue'
import { whenIdle } from './idle'

/**
 * Builds a component once outside the page while the browser is idle, and throws it away: code takes several times as
 * long on its first run. Only for a component that asks no service.
 */
export function rehearse(component: Component, props: object): void {
  const { appContext } = getCurrentInstance()!
  whenIdle(() => {
    const offstage = document.createElement('div')
    render(Object.assign(h(component, props), { appContext }), offstage)
    render(null, offstage)
  })
}
