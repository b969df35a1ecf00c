/*
 * Passes onboarding a getter for `rv22605Api`, not the object itself.
 */
import { kit } from '../../../platform/kit/kit'
import { onboardingNearby } from '../../protocols/lampNearby'

export default onboardingNearby(() => kit().rv22605Api)
