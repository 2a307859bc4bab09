import { inject, markRaw, shallowReactive, watch, type Component, type InjectionKey } from 'vue'
import { hold, unlessStopped } from '@/core/navigation/waiting/holding'
import type { DialogState } from './dialogWork'
import { leaveQuestions } from './questions'

/**
 * Shows a component in a dialog and resolves with what it emits as `done` (true when that carries nothing), or with
 * undefined when the dialog was left. The component's root is an `AppDialog`.
 *
 *     const saved = await openDialog(SupplierForm, { supplier })
 *     if (saved) await suppliers.run()
 *
 * `openDialog(() => import('./SupplierForm.vue'), { supplier })` loads the component when it is first needed.
 */
export function openDialog<Content extends DialogComponent>(
  content: Content | (() => Promise<{ default: Content }>),
  ...rest: OpenArguments<DialogProps<Content>>
): Promise<DialogResult<Content> | undefined>
export async function openDialog(content: object, props: object = {}, { keep = false }: DialogOptions = {}) {
  const component = typeof content === 'function' ? await loaded(content as Loader) : content

  return new Promise((resolve) => {
    const kept = keep ? dialogs.find((one) => one.component === component && !one.isOpen && !one.isBusy) : undefined
    if (kept) remove(kept)
    const dialog: OpenDialog = shallowReactive({
      id: kept?.id ?? (count += 1),
      component: markRaw(component),
      props,
      isOpen: true,
      isBusy: false,
      isOutdated: false,
      close(result) {
        dialog.isOpen = false
        if (!keep || dialog.isOutdated) remove(dialog)
        resolve(result)
      },
    })
    dialogs.push(dialog)
  })
}

type Loader = () => Promise<{ default: Component }>
const loaded = async (load: Loader) => (await hold(() => unlessStopped(load()))).default

export interface DialogOptions {
  /** The component lives on when its dialog closes: opened again on the same screen, it shows what was entered. */
  keep?: boolean
}

/** In a kept dialog: runs each time it opens again, for what shall start afresh. */
export function onReopened(start: () => void): void {
  const findDialog = inject(ownDialog, undefined)
  watch(() => findDialog?.().props, start)
}

export interface OpenDialog extends DialogState {
  id: number
  component: Component
  props: object
  /**
   * It holds unsaved entries, which are asked about before anything drops them. Who brings some back from a dropped page
   * says so, and who empties the form says that it holds none.
   */
  isBegun?: boolean
  close: (result?: unknown) => void
}

/** The dialogs that are open or kept, the topmost last. */
export const dialogs = shallowReactive<OpenDialog[]>([])
/** How an `AppDialog` finds the dialog that it draws. */
export const ownDialog: InjectionKey<() => OpenDialog> = Symbol('dialog')

let count = 0

/** The screen has changed, or the session's store or employee: what was opened for the last one counts as left. */
export function leaveDialogs(changed: 'screen' | 'session' = 'session'): void {
  leaveQuestions(changed)
  for (const dialog of [...dialogs]) {
    dialog.isOutdated = true
    if (!dialog.isBusy) dialog.close()
  }
}

function remove(dialog: OpenDialog): void {
  const index = dialogs.indexOf(dialog)
  if (index >= 0) dialogs.splice(index, 1)
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- a component's constructor, whatever it takes
export type DialogComponent = new (...args: any[]) => { $props: object }
type AllProps<Content extends DialogComponent> = InstanceType<Content>['$props']

export type DialogProps<Content extends DialogComponent> = Omit<AllProps<Content>, 'onDone' | 'key' | 'ref'>

export type DialogResult<Content extends DialogComponent> = 'onDone' extends keyof AllProps<Content>
  ? NonNullable<AllProps<Content>['onDone']> extends (...args: infer Emitted) => unknown
    ? Emitted extends []
      ? true
      : Emitted[0]
    : never
  : undefined

type OpenArguments<Props> = object extends Props
  ? [props?: Props, options?: DialogOptions]
  : [props: Props, options?: DialogOptions]
