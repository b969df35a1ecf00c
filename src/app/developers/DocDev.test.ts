/*
 * Mounts the table of translated texts and works its checkboxes as a user would. The tests cover
 * the columns, the row numbers and the marks for differing texts.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import DocDev from './DocDev.vue'

const open = () => mount(DocDev)
let page: ReturnType<typeof open>

const heads = () => page.findAll('th').map((head) => head.text())
const tick = (code: string, on = true) => page.get(`input[value=${code}]`).setValue(on)
const diff = () => page.find('.diff input')
/**
 * The second cell of a row holds the key, after the index.
 */
const marked = () => page.findAll('.data-diff').map((row) => row.findAll('td')[1].text())

beforeEach(async () => {
  page = open()
  // The table isn't there right after mounting, so the tests wait for it, for up to 20 seconds.
  await vi.waitUntil(() => page.find('table').exists(), { timeout: 20_000 })
  await flushPromises()
})

test('shows one language at first, with each text in a numbered row and tags as text', () => {
  expect(heads()).toEqual(['index', 'key', 'zh_cn'])
  const rows = page.findAll('tbody tr')
  expect(rows).toHaveLength(1480)
  // Rows are numbered from 0, so the last of 1480 shows 1479. Adding or removing a text changes
  // both numbers.
  expect(rows[1479].text()).toMatch(/^1479/)
  expect(page.text()).toContain('<br>')
  expect(diff().exists()).toBe(false)
})

test('shows the chosen languages side by side, and no table without one', async () => {
  await tick('zh_cn', false)
  expect(page.find('table').exists()).toBe(false)
  await tick('ja')
  await tick('de')
  expect(heads()).toEqual(['index', 'key', 'ja', 'de'])
})

test('marks the differences when exactly two languages are chosen', async () => {
  await tick('zh_cn', false)
  await tick('zh_hk')
  await tick('zh_tw')
  await diff().setValue(true)
  expect(marked()).toEqual(['last_week', 'current_week', 'best_sleep_Day', 'average_waking_hours'])
  await tick('de')
  expect(diff().exists()).toBe(false)
  expect(marked()).toEqual([])
  // The choice to mark differences outlasts the third language: back at two, the four marks return
  // without another tick.
  await tick('de', false)
  expect(marked()).toHaveLength(4)
})
