/** Lets callers that ask the same question at the same moment share the request that is under way. */
export function joined<Reply>() {
  const underWay = new Map<string, Promise<Reply>>()
  return (question: unknown[], request: () => Promise<Reply>): Promise<Reply> => {
    const id = JSON.stringify(question)
    const reply = underWay.get(id) ?? request().finally(() => underWay.delete(id))
    underWay.set(id, reply)
    return reply
  }
}
