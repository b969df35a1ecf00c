import { type Read, record } from '../read'
import { type MonitorTcpApi, monitorTcp } from './monitorTcpApi'
import type { Operation, Readers } from './operation'
import { type Registration, whose } from './tcpApi'

/** 0 is well, anything else an alarm. */
const bedState = record({ isLeftSnore: 0, isRightSnore: 0, isLeftSensor: 0, isRightSensor: 0 }, whose)
export type BedState = Read<typeof bedState>

/** The motion bed, as a monitor: `Fjr350TcpApi`. Spelt so. */
export interface BedTcpApi extends MonitorTcpApi {
  getsnoreIntervention: Operation<{ networkDeviceId: string }, BedState>
  /** Nothing removes it but the end of the connection. */
  registeSensorInterventionCallback: Registration<BedState>
}

export const bedTcp: Readers<BedTcpApi> = {
  ...monitorTcp,
  getsnoreIntervention: bedState,
  registeSensorInterventionCallback: bedState,
}
