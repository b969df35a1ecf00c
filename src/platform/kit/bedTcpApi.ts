import { type Read, record } from '../read'
import { type MonitorTcpApi, monitorTcp } from './monitorTcpApi'
import type { Operation, Readers } from './operation'
import { type Registration, sender } from './tcpApi'

/** 0 is normal, anything else an alarm. */
const bedState = record({ isLeftSnore: 0, isRightSnore: 0, isLeftSensor: 0, isRightSensor: 0 }, sender)
export type BedState = Read<typeof bedState>

/** The motion bed as a monitor: `Fjr350TcpApi`. Odd spellings are the kit's. */
export interface BedTcpApi extends MonitorTcpApi {
  getsnoreIntervention: Operation<{ networkDeviceId: string }, BedState>
  /** Ends only with the connection. */
  registeSensorInterventionCallback: Registration<BedState>
}

export const bedTcp: Readers<BedTcpApi> = {
  ...monitorTcp,
  getsnoreIntervention: bedState,
  registeSensorInterventionCallback: bedState,
}
