/*
 * Exports the motion that `treatMotion` makes for the `tea` treat.
 */
import { treatMotion } from '../../../../../art/limit-gift';

export const teaTreatMotion = treatMotion('tea');
