/*
 * Judges a file against the limits of the service and words the facts of a document for display.
 * `uploadProblem` and `limitsText` read the limits through the same helpers, so what is announced
 * is also what is enforced. The functions keep no state and answer an empty text or null where
 * there is nothing to say.
 */
import { toNumber } from '@/core/values/numbers'
import type { AttachmentRecord, AttachmentUploadConfig } from '@/store/purchasing/attachments'

type FileFacts = Pick<File, 'name' | 'type' | 'size'>

/** Why the store won't take the file; empty when it will. Every limit comes from the service. */
export function uploadProblem(file: FileFacts | null, limits: AttachmentUploadConfig): string {
  if (!file) return 'Please select a file to upload.'
  if (file.size === 0) return 'This file is empty.'
  const largest = toNumber(limits.maxFileSizeBytes)
  if (largest > 0 && file.size > largest) return `File is too large. Max size is ${sizeText(largest)}.`
  const types = allowedTypes(limits)
  const admits = (entry: string) =>
    entry.endsWith('/*') ? file.type.startsWith(entry.slice(0, -1)) : Boolean(entry) && entry === file.type
  return types.length && !types.some(admits) ? 'This file type is not allowed for upload.' : ''
}

export function limitsText(limits: AttachmentUploadConfig): string {
  const largest = toNumber(limits.maxFileSizeBytes)
  const types = allowedTypes(limits).join(', ')
  return [largest > 0 && `Max size: ${sizeText(largest)}`, types && `Allowed: ${types}`].filter(Boolean).join(' | ')
}

/**
 * A missing list becomes an empty one, which sets no restriction. An entry that is null becomes an
 * empty text, so that `endsWith` can be called on it.
 */
function allowedTypes({ allowedMimeTypes }: AttachmentUploadConfig): string[] {
  return Array.isArray(allowedMimeTypes) ? allowedMimeTypes.map((entry) => entry ?? '') : []
}

/**
 * Largest first, since `sizeText` takes the first unit that the size reaches: 1536 passes over GB
 * and MB and reads 1.5 KB.
 */
const units = [
  ['GB', 1024 ** 3],
  ['MB', 1024 ** 2],
  ['KB', 1024],
] as const

export function sizeText(size: unknown): string {
  const bytes = Math.max(0, toNumber(size))
  const unit = units.find(([, least]) => bytes >= least)
  return unit ? `${(bytes / unit[1]).toFixed(1)} ${unit[0]}` : `${bytes} B`
}

/** The media type, or else the ending of the name. */
export function typeText({ name, type }: FileFacts): string {
  // Only what follows the last dot counts: `report.old.pdf` gives PDF, while `draft.` and `README`
  // give nothing.
  return type || (/\.([^.]+)$/.exec(name)?.[1]?.toUpperCase() ?? '')
}

/** "supplierGrv" with the number 12 reads "Supplier Grv #12". */
export function contextText({ contextType, entityId }: Pick<AttachmentRecord, 'contextType' | 'entityId'>): string {
  // Separators go first: an underscore counts as a letter to `\b`, so the second word of
  // `purchase_order` would otherwise keep its small letter.
  const words = (contextType || 'Context')
    .replace(/[_-]+/g, ' ')
    .replace(/([a-z])([A-Z])/g, '$1 $2')
    .replace(/\b\w/g, (letter) => letter.toUpperCase())
    .trim()
  return entityId ? `${words} #${entityId}` : words || '-'
}

export function previewKind(mimeType: string): 'picture' | 'pdf' | null {
  const type = mimeType.toLowerCase()
  if (type.startsWith('image/')) return 'picture'
  return type === 'application/pdf' ? 'pdf' : null
}

/** A document's address comes from a record: only one on the web may go into a frame or a window. */
export function webAddress({ secureUrl }: Pick<AttachmentRecord, 'secureUrl'>): string {
  const address = secureUrl.trim()
  if (/^https?:\/\//i.test(address)) return address
  // A bare host needs a dot and then a slash, as in `files.example/a.pdf`. A colon before that
  // slash fails the pattern, which rules out other schemes and also a host with a port.
  return /^[\w-]+(\.[\w-]+)+\//.test(address) ? `https://${address}` : ''
}

/**
 * A record without an id is told apart by its name and time of creation.
 */
export const documentKey = ({ id, fileName, createdAt }: AttachmentRecord) => id ?? `${fileName}-${createdAt}`
