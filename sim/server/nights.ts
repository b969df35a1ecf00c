import type { Ground } from '../ground'
import { remember } from '../memory'
import type { UploadedNight } from '../sleepers/night'
import { Report } from './reports/report'
import type { Story } from './reports/stories'

/** How long the server works on a night. */
const WORK = 2000

/** Every night of every user, and what the server found in it. */
export class Nights {
  private readonly memory
  private readonly reports = new WeakMap<object, Report>()
  /** Every night that came in, as often as it came: "device start". */
  readonly arrivals: string[] = []

  constructor(
    private readonly ground: Ground,
    /** The user has a new report. */
    private readonly announce: (userId: number) => void,
  ) {
    this.memory = remember(ground.memory, 'nights', () => ({
      list: [] as { userId: number; night: UploadedNight }[],
      /** From before the world began. */
      stories: [] as { userId: number; story: Story }[],
      /** When the newest arrived. */
      latest: 0,
    }))
  }

  /** Oldest first. */
  of(userId: number): Report[] {
    const told = this.memory.stories.filter((entry) => entry.userId === userId).map(({ story }) => this.report(story))
    const sent = this.memory.list.filter((entry) => entry.userId === userId).map(({ night }) => this.report(night))
    return [...told, ...sent].sort((one, other) => one.startTime - other.startTime)
  }

  count(userId: number): number {
    const { list, stories } = this.memory
    return [...list, ...stories].filter((entry) => entry.userId === userId).length
  }

  /** A night comes in, from a device on Wi-Fi or through a phone. The same one again replaces itself. */
  arrive(userId: number, night: UploadedNight) {
    const { startTime, deviceId } = night.summary
    this.arrivals.push(`${deviceId} ${startTime}`)
    const others = this.memory.list.filter(
      (entry) =>
        entry.userId !== userId ||
        entry.night.summary.startTime !== startTime ||
        entry.night.summary.deviceId !== deviceId,
    )
    this.memory.list = [...others, { userId, night }]
    this.memory.latest = this.ground.clock.now()
    this.ground.clock.setTimeout(() => this.announce(userId), WORK)
  }

  remember(userId: number, story: Story) {
    this.memory.stories.push({ userId, story })
  }

  /** Whoever asks for reports while the server works on a night waits for it: so many milliseconds. */
  busy = () => Math.max(0, this.memory.latest + WORK - this.ground.clock.now())

  forget(userId: number) {
    this.memory.list = this.memory.list.filter((entry) => entry.userId !== userId)
    this.memory.stories = this.memory.stories.filter((entry) => entry.userId !== userId)
  }

  /** Kept as long as the night, so that nothing is looked for twice. */
  private report(source: Story | UploadedNight): Report {
    const report = this.reports.get(source) ?? new Report(source)
    this.reports.set(source, report)
    return report
  }
}
