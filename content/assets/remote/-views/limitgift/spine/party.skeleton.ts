/*
 * Exports the motion that `treatMotion` makes for the `party` treat.
 */
import { treatMotion } from '../../../../../art/limit-gift';

export const partyTreatMotion = treatMotion('party');
