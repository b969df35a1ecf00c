/*
 * Runs small screens in a real router with a hash history and checks how far each is scrolled
 * after going forward, back and to a replacement. Places are kept by position in the history, so
 * each step depends on the ones before.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { createRouter, createWebHashHistory, RouterView } from 'vue-router'
import QvPage from './components/QvPage.vue'
import { connectRouter, go, goBack, replace } from './navigation'

enableAutoUnmount(afterEach)

test('a screen keeps its place while another one is on top of it, and a new visit starts at the top', async () => {
  const screen = (path: string) => ({ path, component: { render: () => h(QvPage, { id: path.slice(1) }) } })
  const router = createRouter({ history: createWebHashHistory(), routes: ['/home', '/list', '/lamp'].map(screen) })
  connectRouter(router)
  await router.replace('/home')
  const page = mount(RouterView, { global: { plugins: [router] } })
  const shown = async (id: string) => {
    await vi.waitFor(() => expect(page.find(`#${id}`).exists()).toBe(true))
    return page.get('main').element
  }
  ;(await shown('home')).scrollTop = 300
  await go('/lamp')
  const lamp = await shown('lamp')
  expect(lamp.scrollTop).toBe(0)
  // Going back leads to a lower position, so these 200 aren't kept and the next visit starts at 0.
  lamp.scrollTop = 200
  goBack()
  expect((await shown('home')).scrollTop).toBe(300)
  await go('/lamp')
  expect((await shown('lamp')).scrollTop).toBe(0)
  goBack()
  await shown('home')
  await replace('/list')
  expect((await shown('list')).scrollTop).toBe(0)
  // The 300 were used up by the first return, and replacing a screen keeps its position, so
  // nothing new was stored.
  await replace('/home')
  expect((await shown('home')).scrollTop).toBe(0)
})
