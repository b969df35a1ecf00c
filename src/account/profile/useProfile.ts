/*
 * Copies the user's data from the root store into an editable form and, on leaving, sends the
 * difference to the server. The form and its starting copy go through the same conversion to
 * strings, and edited compares the results field by field. Body fields and units have separate
 * requests, with the body going first. The store changes after the server has accepted a request.
 */
import { reactive } from 'vue'
import { t } from '../../i18n'
import { displayName } from '../../people/displayName'
import { type Code, readCode } from '../../people/units'
import { api } from '../../platform/server/client'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'
import { useLeave } from '../../ui/useLeave'

export interface Profile {
  nickname: string
  /** `undefined` until the user has entered it. */
  gender?: Code
  /** "1990-05-12" */
  birthday: string
  /** Centimetres and kilograms. */
  height?: number
  weight?: number
  heightType: Code
  weightType: Code
}

const LONGEST_NAME = 16

/**
 * A name cut to 16 characters or filled in by displayName is part of the starting copy too, so it
 * isn't sent unless the user edits the field.
 */
function readProfile(): Profile {
  const { user, userExt } = useRoot()
  return {
    nickname: user.nickname.slice(0, LONGEST_NAME) || displayName(user),
    gender: Number(user.gender) ? readCode(user.gender) : undefined,
    birthday: user.birthday,
    height: Number(user.height) || undefined,
    weight: Number(user.weight) || undefined,
    heightType: readCode(userExt.heightType),
    weightType: readCode(userExt.weightType),
  }
}

/**
 * Missing values and 0 become an empty string; 167.6 becomes "168".
 */
const whole = (value = 0) => (value ? String(Math.round(value)) : '')

/**
 * Rounding and trimming come before the comparison, so a weight that goes from 60 to 60.2 is "60"
 * both times and doesn't count as edited.
 */
const bodyOf = ({ nickname, gender, birthday, height, weight }: Profile) => ({
  nickname: nickname.trim(),
  gender: whole(gender),
  birthday,
  height: whole(height),
  weight: whole(weight),
})

const unitsOf = ({ heightType, weightType }: Profile) => ({
  heightType: String(heightType),
  weightType: String(weightType),
})

type Body = Partial<ReturnType<typeof bodyOf>>
type Units = Partial<ReturnType<typeof unitsOf>>

/**
 * The edited fields, `undefined` if there are none. Only these are sent: the page may have been open for hours, and
 * another phone may have changed the others.
 */
function edited<T extends object>(now: T, before: T): Partial<T> | undefined {
  const fields = Object.entries(now).filter(([name, value]) => value !== before[name as keyof T])
  return fields.length ? (Object.fromEntries(fields) as Partial<T>) : undefined
}

async function saveBody(change: Body) {
  const saved = await api.editPersonInfo(change)
  if (!saved.ok) return saved
  const store = useRoot()
  // Later spreads win: the server's answer over the change, and the change over the stored user.
  // Picking five names keeps other fields of the answer out of the store.
  const { nickname, gender, birthday, height, weight } = { ...store.user, ...change, ...saved.data }
  Object.assign(store.user, { nickname, gender, birthday, height, weight })
}

async function saveUnits(change: Units) {
  const saved = await api.editPersonExt(change)
  if (!saved.ok) return saved
  Object.assign(useRoot().userExt, change)
}

async function saveAll(body?: Body, units?: Units) {
  // A successful saveBody returns undefined, so `??` goes on to the units. After a failed body the
  // units aren't sent, and one toast reports the outcome.
  const failure = (body && (await saveBody(body))) ?? (units && (await saveUnits(units)))
  toast(failure ? (failure.serverMessage ?? t('login_fail')) : t('edit_success'))
}

/** The user's own profile, which is saved when the page is left. */
export function useProfile() {
  const before = readProfile()
  const profile = reactive({ ...before })

  const { leave } = useLeave(() => {
    const body = edited(bodyOf(profile), bodyOf(before))
    const units = edited(unitsOf(profile), unitsOf(before))
    return body || units ? saveAll(body, units) : undefined
  })
  return { profile, leave }
}
