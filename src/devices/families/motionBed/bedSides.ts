import { ref } from 'vue'
import { type BedState, type BedTcpApi, bedTcp } from '../../../platform/kit/bedTcpApi'
import { pushListener } from '../../../platform/kit/tcpApi'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { SideState } from '../../capabilities/monitor'
import type { ServerConnection } from '../../links/overDeviceServer'

const asSides = ({ isLeftSensor, isRightSensor, isLeftSnore, isRightSnore }: BedState): SideState[] => [
  { isBroken: isLeftSensor !== 0, isDeaf: isLeftSnore !== 0 },
  { isBroken: isRightSensor !== 0, isDeaf: isRightSnore !== 0 },
]

/** Follows the sensors of both sides for as long as the bed is connected. */
export function followSides(link: ServerConnection<BedTcpApi>, device: BoundDevice) {
  const states = ref<SideState[]>([])
  const update = (reported: BedState) => {
    states.value = asSides(reported)
  }
  /** The listener can't be removed, so it is only registered once per connection. */
  let listensTo: BedTcpApi | undefined

  link.whileConnected((client) => {
    if (client !== listensTo) {
      listensTo = client
      client.registeSensorInterventionCallback(pushListener(bedTcp.registeSensorInterventionCallback, device, update))
    }
    link
      .ask('getsnoreIntervention', { networkDeviceId: device.deviceId })
      .then((answer) => answer.ok && update(answer.data))
    return () => {}
  })
  return states
}
