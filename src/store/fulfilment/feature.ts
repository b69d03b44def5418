import { defineFeature } from '../../core/define-feature';
import { FulfilmentController } from './fulfilment-controller';

/** Delivers what was paid for, whoever sold it. */
export const fulfilmentFeature = defineFeature({ controllers: [FulfilmentController] });
