import { prepare } from '../ui/navigation'

/** The code of the tabs, and of what loads their data. The start board doesn't need it. */
export const prepareTabs = () => prepare('/index/HomePage')

/** Loads all data that the tabs need. Their code is loaded at the same time. */
export async function loadAfterLogin() {
  prepareTabs()
  const { loadUserData } = await import('./userData')
  await loadUserData()
}
