import { getCurrentInstance, onBeforeUnmount, watchPostEffect, type ComponentInternalInstance, type Ref } from 'vue'

/** What an amount's field needs of its input. */
export type AmountInput = Pick<HTMLInputElement, 'form' | 'setCustomValidity' | 'reportValidity'>

/** The fields on the screen whose entry can't be taken. */
const refused = new Map<ComponentInternalInstance, AmountInput>()

/** Tells the browser why an entry is refused, which keeps its form from being sent. Without a form, actions ask here. */
export function useRefusal(input: Readonly<Ref<AmountInput | null>>, problem: Readonly<Ref<string>>): void {
  const field = getCurrentInstance()!
  watchPostEffect(() => {
    input.value?.setCustomValidity(problem.value)
    if (input.value && problem.value) refused.set(field, input.value)
    else refused.delete(field)
  })
  onBeforeUnmount(() => refused.delete(field))
}

/** Leads to a refused entry in the component, and answers whether there is one. A form looks after its own. */
export function showRefusedAmount(component: ComponentInternalInstance | null, { inForms = false } = {}): boolean {
  return [...refused].some(
    ([field, input]) => (inForms || !input.form) && isInside(field, component) && !input.reportValidity(),
  )
}

function isInside(field: ComponentInternalInstance, component: ComponentInternalInstance | null): boolean {
  let parent = field.parent
  while (parent && parent !== component) parent = parent.parent
  return parent !== null
}
