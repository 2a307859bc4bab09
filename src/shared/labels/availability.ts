import { hardwareBridge } from '@/core/hosts/hardware'

/** Why this workstation can't print labels; empty where it can. */
export async function whyLabelsAreOff(): Promise<string> {
  const { platform, supportedOperations, diagnostics } = await hardwareBridge.getCapabilities()
  if (platform !== 'linux' || supportedOperations?.labelPrintRaster) return ''
  return diagnostics?.printerLoadError || 'Label printing is disabled on this Linux build.'
}
