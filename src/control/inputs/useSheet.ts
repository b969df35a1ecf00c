import { ref } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'

/** Whether a sheet is open over the screen. Back closes it first; whoever is led elsewhere meanwhile goes there. */
export function useSheet() {
  const open = ref(false)
  const { position } = history.state ?? {}
  onBeforeRouteLeave(() => {
    const stays = open.value && history.state?.position < position
    open.value = false
    return !stays
  })
  return open
}
