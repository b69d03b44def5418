import { treatMotion } from '../../../../../art/limit-gift';

export const party = treatMotion('party');
