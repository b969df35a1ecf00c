import { beforeEach, expect, test } from 'vitest'
import { env } from '../config'
import { local } from '../storage/local'
import { apiHost, deviceServer, storedCountry } from './hosts'

const { kelvanorHost, TCP_SERVER } = env

beforeEach(() => localStorage.clear())

test.each([
  ['CN', kelvanorHost.CN, TCP_SERVER.CN],
  ['+86', kelvanorHost.CN, TCP_SERVER.CN],
  ['', kelvanorHost.CN, TCP_SERVER.CN],
  ['US', kelvanorHost.OTHER, TCP_SERVER.OTHER],
  // No country is stored.
  [undefined, kelvanorHost.CN, TCP_SERVER.OTHER],
])('an account of country %j is at %s', (countryCode, host, { IP, PORT }) => {
  if (countryCode !== undefined) local.set('userCountry', { countryCode })
  expect(apiHost(storedCountry())).toBe(host)
  expect(deviceServer()).toEqual({ ip: IP, port: PORT })
})

test('an account may have a device server of its own', () => {
  local.set('userServer', { httpAddress: '', tcpAddress: '', port: '' })
  expect(deviceServer('CN').ip).toBe(TCP_SERVER.CN.IP)
  local.set('userServer', { httpAddress: 'https://own.example', tcpAddress: 'tcp.own.example', port: '9999' })
  expect(deviceServer('CN')).toEqual({ ip: 'tcp.own.example', port: 9999 })
})
