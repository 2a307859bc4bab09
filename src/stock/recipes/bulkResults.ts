/*
 * Turns the untyped reply to a bulk recipe change into two counts, a line of information and the
 * rows of a result list. outcomeOf chooses one of three readings by the fields present, and rowsOf
 * builds the rows of each list with a details function that suits it. A reply that is no record is
 * read as an empty one, and so ends with zero counts and no rows.
 */
import { counted } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { isRecord } from '@/core/values/shapes'
import { costText } from './ingredients'

export interface ResultRow {
  plu: string
  status: 'Succeeded' | 'Failed' | 'Not Found'
  details: string
}

export interface BulkOutcome {
  succeeded: number
  failed: number
  information: string
  rows: ResultRow[]
}

type Entry = Record<string, unknown>

/** How a change of many recipes went. The three kinds of reply are told apart by their fields. */
export function outcomeOf(reply: unknown): BulkOutcome {
  const result = isRecord(reply) ? reply : {}
  const failures = rowsOf(result.failed, 'Failed', ({ reason }) => String(reason || 'Unknown failure'))

  // The presence of a field decides, not its value, so a totalSucceeded of 0 still belongs here.
  if ('totalProcessed' in result || 'totalSucceeded' in result) {
    return {
      succeeded: toNumber(result.totalSucceeded),
      failed: toNumber(result.totalFailed),
      information: told(result.totalProcessed, 'processed'),
      rows: [...rowsOf(result.succeeded, 'Succeeded', recipeNow), ...failures],
    }
  }
  if ('notFound' in result) {
    // This kind of reply has no total of failures, so both lists are added up: one entry not found
    // and one failed make 2.
    const notFound = rowsOf(result.notFound, 'Not Found', ({ linkedProduct }) =>
      linkedProduct ? `Ingredient ${linkedProduct} was not linked` : 'Ingredient was not linked',
    )
    return {
      succeeded: toNumber(result.deleted),
      failed: notFound.length + failures.length,
      information: told(notFound.length || null, 'not found'),
      rows: [...notFound, ...failures],
    }
  }
  const information = 'deletedRecipes' in result ? told(result.linesRemoved, 'ingredient lines removed') : ''
  return { succeeded: toNumber(result.deletedRecipes), failed: 0, information, rows: [] }
}

/**
 * What is no array gives no rows, entries that are no records are dropped, and a missing mainPlu
 * becomes an empty text.
 */
function rowsOf(entries: unknown, status: ResultRow['status'], details: (entry: Entry) => string): ResultRow[] {
  return (Array.isArray(entries) ? entries : [])
    .filter(isRecord)
    .map((entry) => ({ plu: String(entry.mainPlu ?? ''), status, details: details(entry) }))
}

function recipeNow({ ingredientCount, totalCost }: Entry): string {
  const facts = [
    isGiven(ingredientCount) && counted(toNumber(ingredientCount), 'ingredient'),
    isGiven(totalCost) && `total cost ${costText(totalCost)}`,
  ]
  return facts.filter(Boolean).join(', ') || 'Updated'
}

const isGiven = (value: unknown) => value !== null && value !== undefined
/**
 * A null count gives no text at all, which is why outcomeOf turns a length of 0 into null.
 */
const told = (count: unknown, what: string) => (isGiven(count) ? `${toNumber(count)} ${what}` : '')
