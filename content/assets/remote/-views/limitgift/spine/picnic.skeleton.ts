import { treatMotion } from '../../../../../art/limit-gift';

export const picnic = treatMotion('picnic');
