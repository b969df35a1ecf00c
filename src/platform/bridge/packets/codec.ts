import { type Message, messages } from './messages'

type Messages = typeof messages
type MessageType = keyof Messages
type Values<Type extends MessageType> = Parameters<Messages[Type]['write']>[0]
type Given<Type extends MessageType> = Parameters<Messages[Type]['read']>[0]
type Reported<Type extends MessageType> = ReturnType<Messages[Type]['read']>

const rowOf = <Type extends MessageType>(type: Type) =>
  messages[type] as unknown as Message<Values<Type>, Given<Type>, unknown>

/** A message as the phone frames it. */
export function createData<Type extends MessageType>(
  type: Type,
  ...[values]: Values<Type> extends undefined ? [] : [values: Values<Type>]
) {
  const { frame, write } = rowOf(type)
  return { frameType: frame, messageType: Number.parseInt(type, 16), payload: write(values as Values<Type>) }
}

/** Reads the monitor's answer to a message of this type, or a message that it sent by itself. */
export const parseData = <Type extends MessageType>(type: Type, given: Given<Type>) =>
  rowOf(type).read(given) as Reported<Type>
