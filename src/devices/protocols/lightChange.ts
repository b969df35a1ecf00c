import type { Shine } from '../capabilities/light'

/** Whether `name` is the only change. */
export const isOnly = <Change extends object>(change: Change, name: keyof Change) => Object.keys(change).join() === name

interface LampState {
  isSure: boolean
  confirmed: { light: Pick<Shine, 'lit'> }
}

/**
 * Whether a change only switches on a light that is on already. The lamp's own key or another phone may have done it.
 */
export const isLitAlready = (change: Partial<Shine>, { isSure, confirmed }: LampState) =>
  isOnly(change, 'lit') && change.lit === true && isSure && confirmed.light.lit
