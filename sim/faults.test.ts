/*
 * Checks for which names a fault can be planned in a new world. A misspelt name must throw an
 * error that quotes it, or a test could plan a fault that never happens.
 */
import { expect, test } from 'vitest'
import { openWorld } from '../tests/world'

test.each([
  ['network/status', true],
  ['network/statusChanged', true],
  ['/pro/account/login', true],
  ['socketClient.open', true],
  ['r600TcpApi.startRealData', true],
  ['R600000000038', true],
  ['R600000000038.startRealData', true],
  ['network/statu', false],
  ['r600TcpApi.startReelData', false],
  ['R600000000038.startReelData', false],
])('"%s" is the name of a message: %s', (name, known) => {
  const { faults } = openWorld()
  const plan = () => faults.set(name, { silent: true })
  if (known) expect(plan).not.toThrow()
  else expect(plan).toThrow(name)
})
