/*
 * Exports the motion that `treatMotion` makes for the `picnic` treat.
 */
import { treatMotion } from '../../../../../art/limit-gift';

export const picnicTreatMotion = treatMotion('picnic');
