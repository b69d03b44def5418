import { treatMotion } from '../../../../../art/limit-gift';

export const tea = treatMotion('tea');
