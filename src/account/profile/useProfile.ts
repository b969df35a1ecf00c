import { reactive } from 'vue'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { displayName } from '../../people/displayName'
import { type Code, readCode } from '../../people/units'
import { api } from '../../platform/server/client'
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

const whole = (value = 0) => (value ? String(Math.round(value)) : '')

const bodyOf = ({ gender, birthday, height, weight }: Profile) => ({
  ...(gender && { gender: String(gender) }),
  birthday,
  height: whole(height),
  weight: whole(weight),
})

const unitsOf = ({ heightType, weightType }: Profile) => ({
  heightType: String(heightType),
  weightType: String(weightType),
})

const differ = (one: object, other: object) => JSON.stringify(one) !== JSON.stringify(other)

/** Sends the nickname only if it was edited: without one the page shows the account name in its place. */
function changeOf(now: Profile, before: Profile) {
  const isRenamed = now.nickname !== before.nickname
  if (!isRenamed && !differ(bodyOf(now), bodyOf(before))) return
  return { ...bodyOf(now), ...(isRenamed && { nickname: now.nickname.trim() }) }
}

async function saveBody(change: ReturnType<typeof changeOf>) {
  if (!change) return
  const saved = await api.editPersonInfo(change)
  if (!saved.ok) return saved
  const { nickname } = saved.data
  useRoot().UPDATE_USER({ ...change, ...(nickname && { nickname }) })
}

async function saveUnits(now: Profile, before: Profile) {
  if (!differ(unitsOf(now), unitsOf(before))) return
  const saved = await api.editPersonExt(unitsOf(now))
  if (!saved.ok) return saved
  useRoot().UPDATE_USER_EXT(unitsOf(now))
}

/** The user's own profile, which is saved when the page is left. */
export function useProfile() {
  const before = readProfile()
  const profile = reactive({ ...before })

  async function saveAll() {
    const failure = (await saveBody(changeOf(profile, before))) ?? (await saveUnits(profile, before))
    toast(failure ? (failure.serverMessage ?? t('login_fail')) : t('edit_success'))
  }

  const { leave } = useLeave(() => (differ(profile, before) ? saveAll() : undefined))
  return { profile, leave }
}
