import { computed, ref } from 'vue'

const beat = ref(0)
setInterval(() => beat.value++, 200)

/** The world changes by itself and tells nobody: the panel looks at it five times a second. */
export const look = <T>(read: () => T) =>
  computed(() => {
    void beat.value
    return read()
  })
