import { Storage } from '@/core/storage/storage'
import { stored } from '@/core/storage/stored'

/**
 * A technician sets the printers up for the workstation, whoever signs in there. Read them before the storage is emptied;
 * what is returned puts them back.
 */
export async function holdPrinters(): Promise<() => Promise<void>> {
  const usual = stored.defaultPrinter.get()
  const profiles = Object.entries(await Storage.getLabelPrinterProfiles().catch(() => ({})))
  return async () => {
    if (usual) stored.defaultPrinter.set(usual)
    for (const [name, profile] of profiles) await Storage.setLabelPrinterProfile(name, profile)
  }
}
