/*
 * Connects the scene paths with the scenes kept by the server, always for the account of the call.
 * Reading and updating answer with the scene record, whereas configuring a device stores settings
 * and answers with no data.
 */
import type { SceneRole } from '../../src/platform/server/deviceRecords'
import { readJson } from './request'
import type { Settings } from './scenes'
import type { Call, Route, Routes } from './server'

const scene = ({ account, server }: Call) => [server.scenes.record(account.userId)]

/** Fields that belong to the request. All others are settings. */
const NO_SETTINGS = ['cookie', 'userId', 'plat', 'sceneId', 'deviceId', 'deviceName', 'deviceType']

/** Different kinds of devices use different paths, but all do the same. */
const configure: Route['work'] = ({ account, fields, given, server }) => {
  const settings: Settings = {}
  for (const [name, value = ''] of Object.entries(given)) {
    // Numbers arrive as text, so "21" is stored as 21 and "on" stays a text. The empty text needs
    // its own check because Number('') is 0.
    if (!NO_SETTINGS.includes(name))
      settings[name] = value === '' || Number.isNaN(Number(value)) ? value : Number(value)
  }
  // Read from `fields`, not `given`, so a request without a deviceId is refused and nothing is
  // stored.
  server.scenes.configure(account.userId, fields.deviceId, settings)
}

export const sceneRoutes: Routes = {
  'POST /pro/scene/info': scene,
  'POST /pro/scene/update'(call) {
    const { devices } = readJson<{ devices: SceneRole[] }>(call, 'scene')
    // Must come before scene(call), so that the answer contains the new roles.
    call.server.scenes.setRoles(call.account.userId, devices)
    return scene(call)
  },
  'POST /pro/scene/device/config': ({ account, fields, server }) => [
    server.scenes.settings(account.userId, fields.deviceId, Number(fields.deviceType)),
  ],
  'POST /pro/scene/config/tulme': configure,
  'POST /pro/scene/config/norvel': configure,
  'GET /pro/scene/config/mobile': configure,
  'POST /pro/scene/tcp/configVey': configure,
  'POST /pro/scene/config/aroma': configure,
}
