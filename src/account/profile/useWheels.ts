import { ref } from 'vue'
import { defaultBirthDate, formatDate } from '../../people/birthday'
import type { Profile } from './useProfile'

/** The fields that each picker changes. */
const parts = {
  gender: ['gender'],
  birthday: ['birthday'],
  height: ['height', 'heightType'],
  weight: ['weight', 'weightType'],
} as const

/** Start values for empty fields, close to the average. */
function withStart({ gender = 1, ...profile }: Profile) {
  const [height, weight] = gender === 2 ? [160, 50] : [175, 65]
  return {
    ...profile,
    gender,
    birthday: profile.birthday || formatDate(defaultBirthDate()),
    height: profile.height ?? height,
    weight: profile.weight ?? weight,
  }
}

/** The picker for one part of the profile. Its values are saved with "Done". */
export function useWheels(profile: Profile) {
  const shown = ref(false)
  const field = ref<keyof typeof parts>('gender')
  const draft = ref(withStart(profile))

  function open(wanted: keyof typeof parts) {
    field.value = wanted
    draft.value = withStart(profile)
    shown.value = true
  }

  const takeOver = () =>
    Object.assign(profile, Object.fromEntries(parts[field.value].map((part) => [part, draft.value[part]])))

  return { shown, field, draft, open, takeOver }
}
