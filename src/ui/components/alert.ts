import { shallowRef } from 'vue'
import { DEVICE_TYPE_NONE, type DeviceKindCode } from '../../devices/kinds/codes'
import type { TextValues } from '../../i18n'
import { phone } from '../../platform/bridge/phone'
import { isIOS } from '../../platform/launch'
import type { AlertType } from './alertKinds'

export interface AlertOptions {
  /** The device that the alert is about. */
  deviceType?: DeviceKindCode
  /** In place of what the kind says: keys of the catalogue, or plain texts. */
  title?: string
  content?: string
  /** Fill the content. Names that people gave belong here and nowhere else: here they can't become markup. */
  values?: TextValues
  /** A tap beside the alert cancels it. */
  closeOnClickModal?: boolean
}

export interface AlertAnswer {
  /** `hidden`: put off, neither accepted nor declined. */
  answer: 'confirm' | 'cancel' | 'hidden'
  /** The switch within the alert, where it has one. */
  switcherVal?: boolean
}

export interface Question extends AlertOptions {
  type: AlertType
  deviceType: DeviceKindCode
  settle: (answer: AlertAnswer) => void
}

/** Shown by `<AlertTip :alert="alert" />`. A newer question takes the place of an open one, whose asker hears nothing. */
export function useAlert() {
  const question = shallowRef<Question>()

  function ask(type: AlertType, options: AlertOptions = {}): Promise<AlertAnswer> {
    if (type === 'BLE_DISABLED' && !isIOS) {
      // Android asks the user itself.
      phone.ask('ble/enable')
      return Promise.resolve({ answer: 'cancel' })
    }
    return new Promise((settle) => {
      question.value = { deviceType: DEVICE_TYPE_NONE, ...options, type, settle }
    })
  }

  function close() {
    question.value = undefined
  }

  return { question, ask, close }
}

export type Alert = ReturnType<typeof useAlert>
