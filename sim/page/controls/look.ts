import { computed, ref } from 'vue'

const beat = ref(0)
setInterval(() => beat.value++, 200)

/** The world sends no events for its changes, so the panel reads it five times a second. */
export const look = <T>(read: () => T) =>
  computed(() => {
    void beat.value
    return read()
  })
