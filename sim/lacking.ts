const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

function withoutLists(value: unknown): unknown {
  if (Array.isArray(value)) return undefined
  if (!isRecord(value)) return value
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, withoutLists(member)]))
}

const rest = {
  data: () => null,
  fields: () => ({}),
  lists: withoutLists,
}

export type Lack = keyof typeof rest

/** The same answer without a part of its data. Its status still reports success. */
export function lacking(answer: unknown, what: Lack): unknown {
  const isReply = isRecord(answer) && 'status' in answer && 'data' in answer
  return isReply ? { ...answer, data: rest[what](answer.data) } : rest[what](answer)
}
