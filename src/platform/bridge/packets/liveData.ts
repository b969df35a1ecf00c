import { fields, integer, UINT8, UINT32, USHORT } from './forms'

const head = fields({ startTime: UINT32, interval: USHORT, count: USHORT })

/** A value by its type, as two hexadecimal digits: 00 breath, 01 heart, 02 state, 05 asleep, 06 awake. */
type Item = [type: string, value: number]

/** Each point begins with a list of the values that it holds. */
export function readLiveData(bytes: number[]) {
  const { startTime, interval, count } = head.read(bytes)
  let place = head.size
  const take = (size: number) => {
    place += size
    return bytes.slice(place - size, place)
  }
  const takeByte = () => UINT8.read(take(1))

  function takePoint(): Item[] {
    const items = Array.from({ length: takeByte() }, () => ({ type: takeByte(), size: takeByte() }))
    return items.map(({ type, size }) => [type.toString(16).padStart(2, '0'), integer(size).read(take(size))])
  }

  const detail: Item[][] = []
  while (detail.length < count) {
    const point = takePoint()
    // The message may be incomplete.
    if (place > bytes.length) break
    detail.push(point)
  }
  return { startTime, interval, detail }
}
