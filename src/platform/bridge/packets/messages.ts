import { done, type Result } from '../../result'
import { FRAMETYPE, type Meaning, responseCode } from './codes'
import { bytes, char13, type Form, fields, groups, INT32, restText, UINT8, UINT32, USHORT } from './forms'
import { type Block, type History, historyRequests, itemList, joinBlocks } from './history'
import { readLiveData } from './liveData'

interface Refusal {
  /** The first byte of the answer; missing if the answer was empty. */
  status?: number
  errMsg?: Meaning
}

/** What the app sends, and how it reads what the monitor sends. */
export interface Message<Send, Given, Reported> {
  frame: FRAMETYPE
  /** A night takes several requests, which go out together. */
  write(values: Send): number[] | number[][]
  read(given: Given): Result<Reported, Refusal>
}

/** The first byte of an answer is its status; 0 is success. */
const answers =
  <T>({ read }: Pick<Form<T>, 'read'>, minBytes = 1) =>
  ([status, ...rest]: number[]): Result<T, Refusal> =>
    status === 0 && rest.length >= minBytes ? done(read(rest)) : { ok: false, status, errMsg: responseCode[status] }

const empty = fields({})
const version = bytes(2)
/** An answer that may consist of its status alone. */
const taken = answers(fields({ code: UINT8 }), 0)

const ack = <T>(read: Message<undefined, number[], T>['read']): Message<undefined, number[], T> => ({
  frame: FRAMETYPE.ack,
  write: () => [],
  read,
})
const asks = <Send, T>(
  { write }: Pick<Form<Send>, 'write'>,
  read: Message<Send, number[], T>['read'],
): Message<Send, number[], T> => ({ frame: FRAMETYPE.request, write, read })
const asksFor = <T>(form: Form<T>) => asks<undefined, T>({ write: () => [] }, answers(form))

interface Joined {
  blocks: (Block | undefined)[]
  layout?: number
}
const asksForNight = <Send extends History>(
  write: (night: Send) => number[][],
): Message<Send, Joined, ReturnType<typeof joinBlocks>> => ({
  frame: FRAMETYPE.request,
  write,
  read: ({ blocks, layout }) => done(joinBlocks(blocks, layout)),
})

const reminder = fields({ state: UINT8, hour: UINT8, minutes: UINT8, loop: UINT8 })
/** `offset` in minutes; `loop` has a bit for each day, Monday first. */
const alarm = fields({ enable: UINT8, offset: UINT8, hour: UINT8, minutes: UINT8, loop: UINT8 })
/** `duration` in minutes. */
const hours = fields({ enable: UINT8, startHour: UINT8, startMinutes: UINT8, duration: USHORT })
const birthday = fields({ year: USHORT, month: UINT8, day: UINT8 })

/** A long value is announced with seven numbers, then sent in pieces, each with two numbers of its own. */
type Piece = [form: 0, about: number[]] | [form: 1, first: number, second: number, piece: number[]]
const about = [UINT8, UINT8, UINT8, UINT8, UINT32, UINT32, UINT32]

const writePiece = (given: Piece) =>
  given[0] === 0
    ? [0, ...about.flatMap(({ write }, place) => write(given[1][place]))]
    : [1, ...UINT32.write(given[1]), ...USHORT.write(given[2]), ...given[3]]

/** Messages that the phone passes on to clip-on monitors and back, by their type in hexadecimal digits. */
export const messages = {
  /** The time. */
  '00': asks(
    fields({ text: char13, timestamp: UINT32, group: bytes(5), number: UINT32, timezone: INT32 }),
    answers(fields({ timestamp: UINT32 })),
  ),
  /** `stateType` 1: battery, `stateValue` in percent; 2 and 3: recording starts and ends. */
  '05': ack(answers(fields({ count: UINT8, state: groups(fields({ stateType: UINT8, stateValue: UINT8 })) }))),
  /** `genre` 0 and 1: live data on and off; 2 and 3: raw data; 16: clears the state `value`; 17: clears “asleep”. */
  '06': { ...asks(fields({ count: UINT8, genre: UINT8, value: UINT8 }), answers(empty, 0)), frame: FRAMETYPE.post },
  '07': ack((given) => done(readLiveData(given))),
  '09': asks(
    fields({ queryType: UINT8, startTime: UINT32, endTime: UINT32 }),
    answers(
      fields({
        queryType: UINT8,
        count: USHORT,
        summaries: groups(fields({ startTime: UINT32, interval: USHORT, number: UINT32, finishMode: UINT8 })),
      }),
    ),
  ),
  '0B': asksForNight((night: History & { layout?: number }) => historyRequests(night, itemList(night.layout))),
  '0C': asksForNight((night: History) => historyRequests(night)),
  '14': asksFor(fields({ deviceVersion: version, softwareVersion: version })),
  '15': asks({ write: writePiece }, answers(fields({ count: USHORT }))),
  '19': asks(fields({ timetemp: UINT32, state: UINT8 }), taken),
  '1A': asksFor(fields({ state: UINT8 })),
  '1B': asksFor(
    fields({ deviceVersion: version, softwareVersion: version, productionTime: UINT32, deviceId: restText }),
  ),
  /** `battery` in percent, 255 when unknown; without meaning while it charges. */
  '1C': asksFor(fields({ state: UINT8, battery: UINT8 })),
  '1D': ack(answers(empty, 0)),
  '1E': asks(reminder, taken),
  '1F': asksFor(reminder),
  '20': asks(alarm, taken),
  '21': asksFor(alarm),
  /** Over 100 where unknown. */
  '22': asksFor(fields({ temp: UINT8, humidity: UINT8 })),
  '23': asks(hours, taken),
  '24': asksFor(hours),
  '26': asks(birthday, taken),
  '27': asksFor(birthday),
}
