export interface FileContent {
  data: string | Blob | ArrayBuffer
  headers?: Record<string, unknown>
}

export interface OpenFileOptions {
  saveDirect?: boolean
  openAfterSave?: boolean
}

/** Saves or opens a file in the current host. */
export async function openFile(file: FileContent, name: string, _options: OpenFileOptions = {}): Promise<void> {
  const type = String(file.headers?.['content-type'] ?? 'application/octet-stream')
  download(file.data instanceof Blob ? file.data : new Blob([file.data], { type }), name)
}

export function download(content: Blob, name: string): void {
  const address = URL.createObjectURL(content)
  const link = Object.assign(document.createElement('a'), { href: address, download: name })
  document.body.append(link)
  link.click()
  setTimeout(() => {
    link.remove()
    URL.revokeObjectURL(address)
  }, 100)
}
