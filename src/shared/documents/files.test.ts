/*
 * Pins down the edges of the file helpers: limits at and just past their bounds, sizes where the
 * unit changes, names without an ending, and addresses that must not be opened.
 */
import { expect, test } from 'vitest'
import { contextText, sizeText, typeText, uploadProblem, webAddress } from './files'

/**
 * The empty entry is there on purpose: it must not admit a file whose type is unknown, as the last
 * row below checks.
 */
const limits = { maxFileSizeBytes: 5 * 1024 ** 2, allowedMimeTypes: ['image/*', 'application/pdf', ''] }
const wrongType = 'This file type is not allowed for upload.'

test.each([
  ['image/png', limits.maxFileSizeBytes, ''],
  ['application/pdf', 1, ''],
  ['application/pdf', 0, 'This file is empty.'],
  ['image/png', limits.maxFileSizeBytes + 1, 'File is too large. Max size is 5.0 MB.'],
  ['text/plain', 1, wrongType],
  ['imagery/png', 1, wrongType],
  ['', 1, wrongType],
])('a file of type "%s" and %i bytes is checked against the limits', (type, size, problem) => {
  expect(uploadProblem({ name: 'slip', type, size }, limits)).toBe(problem)
})

// A largest size of 0 means no limit, as does a missing one, and an empty list of types admits
// every type.
test('without limits every file passes', () => {
  const file = { name: 'slip', type: '', size: 1e10 }
  expect(uploadProblem(file, { maxFileSizeBytes: 0, allowedMimeTypes: [] })).toBe('')
  expect(uploadProblem(file, {})).toBe('')
})

test.each([
  [undefined, '0 B'],
  [-4, '0 B'],
  [1023, '1023 B'],
  [1536, '1.5 KB'],
  [1024 ** 2, '1.0 MB'],
  [1024 ** 3, '1.0 GB'],
])('%s bytes read %s', (size, text) => expect(sizeText(size)).toBe(text))

test.each([
  ['report.old.pdf', 'PDF'],
  ['README', ''],
  ['draft.', ''],
])('%s, without a media type, is of type "%s"', (name, text) => {
  expect(typeText({ name, type: '', size: 1 })).toBe(text)
})

// An underscore alone becomes a space and is trimmed away, which leaves the dash. A missing type
// reads 'Context' instead.
test.each([
  ['supplierGrv', 12, 'Supplier Grv #12'],
  ['purchase_order', null, 'Purchase Order'],
  [null, null, 'Context'],
  ['_', null, '-'],
])('the context %s reads well', (contextType, entityId, text) => {
  expect(contextText({ contextType, entityId })).toBe(text)
})

test.each([
  ['https://files.example/a.pdf', 'https://files.example/a.pdf'],
  ['files.example/a.pdf', 'https://files.example/a.pdf'],
  ['javascript:alert(1)', ''],
  ['data:text/html,<p>', ''],
  ['file:///etc/passwd', ''],
])('the address %s is opened as "%s"', (secureUrl, address) => expect(webAddress({ secureUrl })).toBe(address))
