import { computed, ref, watch } from 'vue'
import { onBeforeRouteLeave, useRoute } from 'vue-router'
import type { Controls } from '../devices/capabilities/controls'
import { beginMoment } from '../platform/time/moment'
import { useWhileOpen } from '../ui/lifetime'
import { cameBack, cameByTap, replace } from '../ui/navigation'
import { tabsOf } from './tabs'

/**
 * The tabs of a device's page, and the one that is open. Without a wish of the user it is the one that fits to what the
 * device does now, or else the last one. `only`: shows just this control.
 */
export function useTabs(controls: Controls, screens: Parameters<typeof tabsOf>[1], only?: string) {
  const tabs = tabsOf(controls, screens).filter(({ of }) => !only || of === only)
  const route = useRoute()
  const find = (wanted: unknown) => tabs.find(({ id }) => id === wanted)
  const fitting = () => tabs.find(({ of }) => of === controls.opensAt) ?? find(controls.lastTab?.name) ?? tabs[0]
  const first = fitting()
  /** The tab that the address names. */
  const wanted = computed(() => find(route.query.tab ?? route.query.id ?? route.params.id))
  const tab = computed(() => wanted.value ?? first)
  const open = async (id: string) => id !== wanted.value?.id && replace(route.path, { ...route.query, tab: id })
  /** For a tap. A tab that the page has opened by itself isn't remembered. */
  function choose(id: string) {
    controls.lastTab?.remember(id)
    return open(id)
  }

  /**
   * The device has said what it does, or the page has waited for that in vain. Before that the page starts nothing by
   * itself: the user may be falling asleep with the device.
   */
  const isKnown = ref(!('opensAt' in controls))
  /** The user has opened another page, but its code may still be loading. */
  let isLeaving = false
  onBeforeRouteLeave(() => {
    isLeaving = true
  })

  /**
   * After a return from a settings page the device stays as it was, until the user opens another tab. A page that was
   * opened by an address alone switches nothing on either.
   */
  const leavesDeviceAlone = ref(cameBack() || !cameByTap())
  watch(
    () => tab.value.id,
    () => {
      leavesDeviceAlone.value = false
    },
  )

  const whileOpen = useWhileOpen()
  const isInTime = beginMoment()
  async function settle() {
    const isThere = await whileOpen(Promise.resolve(controls.ready?.()))
    if (!wanted.value) {
      // The address gets the tab, even if it is open already. So a return from a settings page leads to the same one.
      // While another page is loading, this would keep it from opening.
      if (!isLeaving) await open(fitting().id)
      // The open tab may be the wrong one: the user is leaving, or the device hasn't said what it does. Starting that
      // tab would end what the device does.
      if (isLeaving || isThere === 'silent') leavesDeviceAlone.value = true
    }
    // To begin anything, the tab would search for the device again. And hours later nobody wants that any more.
    if (!isThere || !isInTime()) leavesDeviceAlone.value = true
    isKnown.value = true
  }
  if (!isKnown.value) settle()

  /** Whether a tab may switch something on when it opens. */
  const mayBegin = computed(() => isKnown.value && !leavesDeviceAlone.value)
  return { tabs, tab, open, choose, mayBegin }
}
