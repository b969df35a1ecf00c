import { useRoot } from '../../devices/store/root'
import { boolean, tableOf } from '../../platform/read'
import { local, scoped } from '../../platform/storage/local'

const read = tableOf(boolean)

/** Which courses the user has seen the guide of, by their places. */
export function useGuided() {
  const key = scoped(useRoot().user.userId, 'relax-course-done')
  const done = () => read(local.get(key)) ?? {}
  return {
    isDone: (place: number) => Boolean(done()[place]),
    note: (place: number) => local.set(key, { ...done(), [place]: true }),
  }
}
