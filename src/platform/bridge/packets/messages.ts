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
const accepted = answers(fields({ code: UINT8 }), 0)

/** The monitor sends it by itself, and the app only acknowledges it. */
const reports = <T>(read: Message<undefined, number[], T>['read']): Message<undefined, number[], T> => ({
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
/** The hours in which it records. `duration` in minutes. */
const hours = fields({ enable: UINT8, startHour: UINT8, startMinutes: UINT8, duration: USHORT })
const birthday = fields({ year: USHORT, month: UINT8, day: UINT8 })

/** A summary of seven numbers, or a piece of the content after two numbers. The app itself sends neither. */
type Piece = [form: 0, about: number[]] | [form: 1, first: number, second: number, piece: number[]]
const about = [UINT8, UINT8, UINT8, UINT8, UINT32, UINT32, UINT32]

const writePiece = (given: Piece) =>
  given[0] === 0
    ? [0, ...about.flatMap(({ write }, place) => write(given[1][place]))]
    : [1, ...UINT32.write(given[1]), ...USHORT.write(given[2]), ...given[3]]

/** Messages that the phone passes on to clip-on monitors and back, by their type in hexadecimal digits. */
export const messages = {
  /** Sets the time. */
  '00': asks(
    fields({ text: char13, timestamp: UINT32, group: bytes(5), number: UINT32, timezone: INT32 }),
    answers(fields({ timestamp: UINT32 })),
  ),
  /** New states. `stateType` 1: battery, `stateValue` in percent; 2 and 3: recording starts and ends. */
  '05': reports(answers(fields({ count: UINT8, state: groups(fields({ stateType: UINT8, stateValue: UINT8 })) }))),
  /** `genre` 0 and 1: live data on and off; 2 and 3: raw data; 16: clears the state `value`; 17: clears “asleep”. */
  '06': { ...asks(fields({ count: UINT8, genre: UINT8, value: UINT8 }), answers(empty, 0)), frame: FRAMETYPE.post },
  /** Live data. */
  '07': reports((given) => done(readLiveData(given))),
  /** Lists the nights between two times. */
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
  /** Fetches a night. The request names the values that each minute should have. */
  '0B': asksForNight((night: History & { layout?: number }) => historyRequests(night, itemList(night.layout))),
  /** The same, without naming them. */
  '0C': asksForNight((night: History) => historyRequests(night)),
  /** Reads the versions. */
  '14': asksFor(fields({ deviceVersion: version, softwareVersion: version })),
  /** Sends a summary, or a piece of the content. The answer counts what has arrived. */
  '15': asks({ write: writePiece }, answers(fields({ count: USHORT }))),
  /** Starts a recording (`state` 1), or ends it (0). */
  '19': asks(fields({ timetemp: UINT32, state: UINT8 }), accepted),
  /** `state` 1: it is recording. */
  '1A': asksFor(fields({ state: UINT8 })),
  /** Reads the versions, and what the factory has stored. */
  '1B': asksFor(
    fields({ deviceVersion: version, softwareVersion: version, productionTime: UINT32, deviceId: restText }),
  ),
  /** `state` 1: it is charging. `battery` in percent, 255 when unknown; without meaning while it charges. */
  '1C': asksFor(fields({ state: UINT8, battery: UINT8 })),
  /** Holds no data. Nobody knows what it reports. */
  '1D': reports(answers(empty, 0)),
  /** The bedroom's air. Over 100 where unknown. */
  '22': asksFor(fields({ temp: UINT8, humidity: UINT8 })),

  // Settings: the first message of each pair changes one, the second reads it.
  '1E': asks(reminder, accepted),
  '1F': asksFor(reminder),
  '20': asks(alarm, accepted),
  '21': asksFor(alarm),
  '23': asks(hours, accepted),
  '24': asksFor(hours),
  '26': asks(birthday, accepted),
  '27': asksFor(birthday),
}
