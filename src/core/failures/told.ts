const told = new WeakSet<object>()

/** Somebody tells this failure, or it needs no telling: no further notice comes up for it. */
export function markTold(failure: unknown): void {
  if (failure instanceof Object) told.add(failure)
}

export function wasTold(failure: unknown): boolean {
  return failure instanceof Object && told.has(failure)
}
