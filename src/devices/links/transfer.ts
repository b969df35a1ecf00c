import { exchange } from '../../platform/kit/ask'
import type { BluetoothApi } from '../../platform/kit/bluetoothApi'
import { kit } from '../../platform/kit/kit'
import type { KitFailure } from '../../platform/kit/operation'
import type { Result } from '../../platform/result'
import type { BluetoothConnection } from './overBluetooth'

/** Milliseconds without data after which a transfer has failed. */
const SILENCE = 30_000
/** Milliseconds to add for each night, if all of them only come at the end of the transfer. */
const ONE_NIGHT = 10_000

/**
 * Runs a long operation over Bluetooth, with many callbacks and a final one. Other commands don't wait for it. Each
 * callback has to call `goesOn`, which returns false once the transfer is over. `nights`: how many are still to come.
 */
export async function transfer<Api extends BluetoothApi>(
  link: BluetoothConnection<Api>,
  begin: (api: Api, goesOn: (nights?: number) => boolean, completion: (code: number) => void) => void,
): Promise<Result<undefined, KitFailure>> {
  const { fail, timeout } = kit().BLE_RET.status
  if (!(await link.connect())) return { ok: false, code: fail }
  return exchange(`transfer, kind ${link.device.deviceType},`, (answer) => {
    let isOver = false
    let silence: ReturnType<typeof setTimeout>
    const end = (code: number) => {
      isOver = true
      clearTimeout(silence)
      answer(code)
      stop()
    }
    const goesOn = (nights = 0) => {
      clearTimeout(silence)
      if (!isOver) silence = setTimeout(end, SILENCE + nights * ONE_NIGHT, timeout)
      return !isOver
    }
    let api: Api | undefined
    const stop = link.whileConnected((connected) => {
      api = connected
      return () => end(fail)
    })
    if (!api) return end(fail)
    goesOn()
    begin(api, goesOn, end)
  })
}
