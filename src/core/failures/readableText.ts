/*
 * Turns whatever a failed request brought back into a short text for the user. The shapes lead
 * into each other: bytes are decoded to text, text that parses as JSON starts over as a value,
 * records are searched for a known message field, and HTML pages shrink to their title. Long texts
 * are cut to 1000 characters and three dots.
 */
import { isRecord } from '@/core/values/shapes'

const limit = 1000
const messageKeys = [
  'message',
  'Message',
  'error',
  'Error',
  'response_message',
  'detail',
  'title',
  'description',
  'Print',
]

/** The readable sentence in any reply body or failure value: services answer records, JSON texts, pages and bytes. */
export function extractErrorMessage(value: unknown): string {
  if (value === null || value === undefined) return ''
  if (typeof value === 'string') return fromText(value)
  if (value instanceof ArrayBuffer || ArrayBuffer.isView(value)) return fromBytes(value)
  if (value instanceof Blob) return 'The server returned a binary error payload.'
  if (isRecord(value) || value instanceof Error) return fromRecord(value as unknown as Record<string, unknown>)
  return cut(String(value))
}

function fromText(text: string): string {
  // Only a text that begins like an object or a list is parsed, so a plain "404" stays a text.
  if (/^\s*[{[]/.test(text)) {
    try {
      return extractErrorMessage(JSON.parse(text))
    } catch {
      // Not JSON after all: read it as a text.
    }
  }
  return sentence(text)
}

function fromBytes(bytes: ArrayBuffer | ArrayBufferView): string {
  try {
    const text = new TextDecoder().decode(bytes)
    return text ? extractErrorMessage(text) : 'The server returned a binary error payload.'
  } catch {
    return 'The server returned a binary error payload.'
  }
}

function fromRecord(record: Record<string, unknown>): string {
  // The order of the keys decides: `{ error: 'Conflict', message: 'Taken' }` gives "Taken". Blank
  // texts and nested objects are passed over.
  for (const key of messageKeys) {
    const value = record[key]
    if (typeof value === 'string' && value.trim()) return sentence(value)
    if (typeof value === 'number' || typeof value === 'boolean') return String(value)
  }
  const nested = isRecord(record.response) ? record.response.Message : null
  if (nested) return sentence(String(nested))
  // A record that refers to itself can't be written as JSON and throws here.
  try {
    return cut(JSON.stringify(record))
  } catch {
    return 'The server returned a malformed error payload.'
  }
}

function sentence(text: string): string {
  return cut(looksLikePage(text) ? pageSummary(text) : text.replaceAll('\r', '').trim())
}

function looksLikePage(text: string): boolean {
  return /<!doctype html|<html|<head|<body|<script|<style|<\/\w+>/i.test(text)
}

function pageSummary(page: string): string {
  // For example, `<title>502 <b>Bad</b> Gateway</title>` gives "502 Bad Gateway".
  const title = /<title[^>]*>([\s\S]*?)<\/title>/i.exec(page)?.[1] ?? ''
  const words = title
    .replace(/<[^>]*>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
  if (words) return words
  return /cloudflare/i.test(page)
    ? 'Cloudflare returned an upstream service error page.'
    : 'The server returned an HTML error page.'
}

const cut = (text: string) => (text.length > limit ? `${text.slice(0, limit)}...` : text)
