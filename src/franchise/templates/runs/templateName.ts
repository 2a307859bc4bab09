import { getters } from '@/store/store'

/** A screen's subtitle, followed by the name of its template where the list or the detail has read it. */
export function withTemplateName(subtitle: string, id: string): string {
  const template =
    getters['templatesModule/templates'].find(({ templateId }) => String(templateId) === id) ??
    getters['templatesModule/templateById'](id)
  return template?.name ? `${subtitle} · ${template.name}` : subtitle
}
