import type { ComponentInternalInstance } from 'vue'

/**
 * Leads to the first entry in the component that its field refuses, such as "1,2x" for an amount, and answers whether
 * there is one. The browser stops only the button that submits a form, so every other action asks here. A required field
 * that is still empty holds no entry: it stops its form alone.
 */
export function showRefusedEntry(component: ComponentInternalInstance | null): boolean {
  const root: Node | undefined = component?.proxy?.$el
  // A component with several roots begins with an empty text.
  return showRefusedEntryIn(root instanceof Element ? root : root?.parentElement)
}

export function showRefusedEntryIn(place: Element | null | undefined): boolean {
  const refused = refusedEntryIn(place)
  refused?.reportValidity()
  return Boolean(refused)
}

export function refusedEntryIn(place: Element | null | undefined): HTMLInputElement | undefined {
  return [...(place?.querySelectorAll('input') ?? [])].find(
    ({ willValidate, validity }) => willValidate && (validity.customError || validity.badInput),
  )
}
