interface Right {
  field: string
  value: unknown
}

/**
 * A group's rights go out whole, and somebody else may have taken or given some since they were read: those that were not
 * switched here stay as they are stored by now.
 */
export function withStoredRights<Row extends Right>(edited: Row[], before: Row[], stored: Row[]): Row[] {
  return edited.map((row, index) => {
    const isSwitched = row.value !== before[index]?.value
    const current = stored.find(({ field }) => field === row.field)
    return isSwitched || !current ? row : { ...row, value: current.value }
  })
}
