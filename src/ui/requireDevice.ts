import type { RouteLocationNormalized } from 'vue-router'
import { kindOfScreen } from '../devices/kinds/registry'
import { useRoot } from '../store/root'

/**
 * For screens about a device: leads home without it. The phone may open a screen directly, also for a device that the
 * user no longer owns.
 */
export function requireDevice({ path, query }: RouteLocationNormalized) {
  // A route that belongs to one kind of device may come without it.
  const deviceType = kindOfScreen(path)
  if (!query.deviceType && deviceType) return { path, query: { ...query, deviceType }, replace: true }
  return useRoot().hasDevice(String(query.deviceType)) || '/index'
}
