import { type Ref, ref, shallowRef, useTemplateRef, watch } from 'vue'
import { t } from '../i18n'
import type { Failure, Result } from '../platform/result'
import type { ReportOrder } from '../platform/server/reports'
import { timestamp } from '../platform/time/clock'
import { toast } from '../ui/components/toast'
import { onLeave, useLatest } from '../ui/lifetime'

/** Milliseconds after which the page is free again, whether or not the answer came. */
export const PATIENCE = 15_000

type Question<Report> = (
  startTime: number,
  order: ReportOrder,
  shown: Report | undefined,
) => Promise<Result<Report | undefined, Failure>>

/**
 * The report that a view shows, of whoever the page shows at that moment. `ask` brings the one at a time, after the
 * shown one.
 */
export function useReport<Report extends object>(userId: () => string, ask: Question<Report>) {
  const latest = useLatest()
  const report = shallowRef<Report>()
  /** Why there is none. */
  const missing = ref<'failure' | 'noReport'>()
  const failure = ref('')
  const loading = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function fail(message: string) {
    loading.value = false
    if (report.value) return toast(t('login_fail'))
    missing.value = 'failure'
    failure.value = message
  }

  /** Shows another report: the newest one when nothing else is said. Answers the one that came. */
  async function load(startTime = timestamp(), order: ReportOrder = 0): Promise<Report | undefined> {
    clearTimeout(timer)
    timer = setTimeout(() => fail(t('login_fail')), PATIENCE)
    loading.value = true
    let shown: Report | undefined
    await latest(ask(startTime, order, report.value), (answer) => {
      clearTimeout(timer)
      if (!answer.ok) return fail(answer.message)
      loading.value = false
      shown = report.value = answer.data
      missing.value = shown ? undefined : 'noReport'
    })
    return shown
  }

  watch(
    userId,
    () => {
      // Nobody takes another sleeper's report for this one's.
      report.value = undefined
      missing.value = undefined
      load()
    },
    { immediate: true },
  )
  onLeave(() => clearTimeout(timer))
  return { report, missing, failure, loading, load }
}

/** Another report begins at its top: at the element that the view calls `top`. */
export function useTop(report: Ref<unknown>) {
  const top = useTemplateRef<HTMLElement>('top')
  watch(report, (_, before) => before && top.value?.scrollIntoView(), { flush: 'post' })
}
