/*
 * Checks that ending one subscription leaves the others in place.
 */
import { expect, test } from 'vitest'
import { bus } from './bus'

test('each subscription ends on its own, also while an event is being delivered', () => {
  const heard: string[] = []
  const stopOnce = bus.on('resize', () => {
    heard.push('once')
    stopOnce()
  })
  const always = () => heard.push('always')
  // Each call makes its own entry, so the same function is heard twice.
  const stops = [bus.on('resize', always), bus.on('resize', always)]
  bus.emit('resize')
  stops[0]()
  bus.emit('resize')
  stops[1]()
  bus.emit('resize')
  expect(heard).toEqual(['once', 'always', 'always', 'always'])
})
