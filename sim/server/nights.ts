import type { Ground } from '../ground'
import { remember } from '../memory'
import type { UploadedNight } from '../sleepers/night'
import { Report } from './reports/report'
import type { Story } from './reports/stories'

/** How long the server takes to analyse a night. */
const ANALYSIS_TIME = 2000

const overlap = ({ summary: one }: UploadedNight, { summary: other }: UploadedNight) =>
  one.startTime < other.startTime + other.timeStep * other.recordCount &&
  other.startTime < one.startTime + one.timeStep * one.recordCount

/** All nights of all users, and their reports. */
export class Nights {
  private readonly memory
  private readonly reports = new WeakMap<object, Report>()
  /** All uploads, as "deviceId startTime". A night that was uploaded twice is listed twice. */
  readonly arrivals: string[] = []

  constructor(
    private readonly ground: Ground,
    /** Called when a user has the first report of a night. */
    private readonly announce: (userId: number) => void,
  ) {
    this.memory = remember(ground.memory, 'nights', () => ({
      list: [] as { userId: number; night: UploadedNight }[],
      /** Nights from before the start of the world. */
      stories: [] as { userId: number; story: Story }[],
      /** The time of the latest upload. */
      latest: 0,
    }))
  }

  /** The reports of a user, oldest first. */
  of(userId: number): Report[] {
    const told = this.memory.stories.filter((entry) => entry.userId === userId).map(({ story }) => this.report(story))
    const sent = this.memory.list.filter((entry) => entry.userId === userId).map(({ night }) => this.report(night))
    return [...told, ...sent].sort((one, other) => one.startTime - other.startTime)
  }

  count(userId: number): number {
    const { list, stories } = this.memory
    return [...list, ...stories].filter((entry) => entry.userId === userId).length
  }

  /**
   * Stores a night from a Wi-Fi device or a phone. A second upload of the same night replaces the first. Another monitor
   * of the user may have recorded it, too.
   */
  arrive(userId: number, night: UploadedNight) {
    const { startTime, deviceId } = night.summary
    this.arrivals.push(`${deviceId} ${startTime}`)
    const isNew = !this.memory.list.some((entry) => entry.userId === userId && overlap(entry.night, night))
    const others = this.memory.list.filter(
      (entry) =>
        entry.userId !== userId ||
        entry.night.summary.startTime !== startTime ||
        entry.night.summary.deviceId !== deviceId,
    )
    this.memory.list = [...others, { userId, night }]
    this.memory.latest = this.ground.clock.now()
    if (isNew) this.ground.clock.setTimeout(() => this.announce(userId), ANALYSIS_TIME)
  }

  remember(userId: number, story: Story) {
    this.memory.stories.push({ userId, story })
  }

  /** How long requests for reports have to wait for a running analysis, in milliseconds. */
  busy = () => Math.max(0, this.memory.latest + ANALYSIS_TIME - this.ground.clock.now())

  forget(userId: number) {
    this.memory.list = this.memory.list.filter((entry) => entry.userId !== userId)
    this.memory.stories = this.memory.stories.filter((entry) => entry.userId !== userId)
  }

  /** Each night is analysed only once. */
  private report(source: Story | UploadedNight): Report {
    const report = this.reports.get(source) ?? new Report(source)
    this.reports.set(source, report)
    return report
  }
}
