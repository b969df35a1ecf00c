/*
 * Hands the lamp's Bluetooth interface to the shared welcome, as a function that looks it up when
 * called.
 */
import { kit } from '../../../platform/kit/kit'
import { welcomeNearby } from '../shared/lampNearby'

export default welcomeNearby(() => kit().rv22607BleApi)
