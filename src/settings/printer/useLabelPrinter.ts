import { onMounted, reactive } from 'vue'
import { hardwareBridge } from '@/core/hosts/hardware'
import { Storage } from '@/core/storage/storage'
import { whyLabelsAreOff } from '@/shared/labels/availability'
import { dispatch } from '@/store/store'
import { getDefaultLabelPrinterProfile, startProfile, type Profile } from './printerProfile'

export type LabelPrinter = ReturnType<typeof useLabelPrinter>

/** The workstation's printers, the one chosen for labels, and how that one prints them. */
export function useLabelPrinter() {
  const printer = reactive({
    names: [] as string[],
    selected: null as string | null,
    /** The workstation's own, which prints the receipts too. It may be gone by now. */
    usual: null as string | null,
    profile: startProfile,
    /** Empty where labels can be printed. */
    whyOff: '',
    choose,
    changeProfile,
  })

  onMounted(async () => {
    printer.whyOff = await whyLabelsAreOff()
    if (printer.whyOff) return
    printer.names = await dispatch('getAllPrinters')
    printer.usual = await hardwareBridge.getDefaultPosPrinter()
    const first = printer.names.find((name) => name === printer.usual) ?? printer.names[0]
    if (first) await show(first)
  })

  async function show(name: string): Promise<void> {
    const stored = (await Storage.getLabelPrinterProfile(name)) as Partial<Profile> | null
    printer.selected = name
    printer.profile = { ...getDefaultLabelPrinterProfile(name), ...stored }
  }

  /** Labels and receipts share one setting, so only the user's own choice changes it. */
  async function choose(name: string): Promise<void> {
    await show(name)
    await hardwareBridge.setDefaultPosPrinter(name)
    printer.usual = name
  }

  async function changeProfile(change: Partial<Profile>): Promise<void> {
    printer.profile = { ...printer.profile, ...change }
    if (printer.selected) await Storage.setLabelPrinterProfile(printer.selected, printer.profile)
  }

  return printer
}
