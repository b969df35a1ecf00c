import { boolean, tableOf } from '../../platform/read'
import { local, scoped } from '../../platform/storage/local'
import { useRoot } from '../../store/root'

const read = tableOf(boolean)

/** Remembers which courses' guides the user has finished, by the courses' indexes. */
export function useFinishedGuides() {
  const key = scoped(useRoot().user.userId, 'relax-course-done')
  const done = () => read(local.get(key)) ?? {}
  return {
    isDone: (place: number) => Boolean(done()[place]),
    markDone: (place: number) => local.set(key, { ...done(), [place]: true }),
  }
}
