import { ref, shallowRef, useTemplateRef, type WatchSource, watch } from 'vue'
import { t } from '../i18n'
import { keepTrying } from '../platform/keepTrying'
import { passOn } from '../platform/passOn'
import type { Failure, Result } from '../platform/result'
import type { ReportOrder } from '../platform/server/reports'
import { timestamp } from '../platform/time/clock'
import { toast } from '../ui/components/toast'
import { onLeave, useTurns } from '../ui/lifetime'
import { LOADING_TIME } from '../ui/useLoading'
import { useToday } from '../ui/useToday'

type Question<Report> = (
  startTime: number,
  order: ReportOrder,
  shown?: Report,
) => Promise<Result<Report | undefined, Failure>>

/**
 * The shown report of the user that the page shows. `ask` loads the report for a time. `isNewest`: the user had no
 * newer one when it was loaded.
 *
 * Three functions get a report: `load` the one that the user has asked for, `renew` the newest after a sync, and `look`
 * the newest without any sign of it on the page.
 *
 * It can't use `useLoading`: after a failure it doesn't repeat what the user has asked for, but looks for the newest
 * one.
 */
export function useReport<Report extends { history: object }>(
  userId: () => string,
  ask: Question<Report>,
  isNewest: (report: Report) => boolean,
) {
  const begin = useTurns()
  const report = shallowRef<Report>()
  /** The reason for a missing report. */
  const missing = ref<'failure' | 'noReport'>()
  const failure = ref('')
  const loading = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function fail(message: string) {
    loading.value = false
    if (report.value) return toast(t('login_fail'))
    missing.value = 'failure'
    failure.value = message
    looking.tryLater()
  }

  function show(found?: Report) {
    report.value = found
    missing.value = found ? undefined : 'noReport'
  }

  /** Loads another report, by default the newest, and returns it. */
  async function load(startTime = timestamp(), order: ReportOrder = 0): Promise<Report | undefined> {
    clearTimeout(timer)
    timer = setTimeout(() => fail(t('login_fail')), LOADING_TIME)
    loading.value = true
    const isLatest = begin()
    const answer = await ask(startTime, order, report.value)
    if (!isLatest()) return
    clearTimeout(timer)
    if (!answer.ok) return void fail(answer.message)
    loading.value = false
    show(answer.data)
    return answer.data
  }

  /** Loads the newest report, unless the user has chosen an older one. */
  const renew = async () => (!report.value || isNewest(report.value) ? load() : undefined)

  /** Looks for the first report or a newer one without disturbing the user. If that fails, the page stays as it is. */
  async function look() {
    const { value: shown } = report
    if (loading.value || (shown && !isNewest(shown))) return true
    // Without the shown report: then no message says that there is no newer one.
    const answer = await passOn(ask(timestamp(), 0), begin())
    if (!answer.ok) {
      // The reason may be another one now.
      failure.value = answer.message
      return false
    }
    const { data: found } = answer
    // The same report again would close the opened cards.
    if (!shown || (found && JSON.stringify(found.history) !== JSON.stringify(shown.history))) show(found)
    return true
  }
  const looking = keepTrying(look, { onReturn: true })

  watch(
    userId,
    () => {
      // Remove the report of the former user at once.
      report.value = undefined
      missing.value = undefined
      load()
    },
    { immediate: true },
  )
  // The page may stay open overnight.
  watch(useToday(), looking.start)
  onLeave(looking.stop)
  onLeave(() => clearTimeout(timer))
  return { report, missing, failure, loading, load, renew }
}

/** Scrolls to the element with the ref `top` when another report is shown. */
export function useTop(report: WatchSource) {
  const top = useTemplateRef<HTMLElement>('top')
  watch(report, (_, before) => before && top.value?.scrollIntoView(), { flush: 'post' })
}
