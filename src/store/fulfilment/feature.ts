import { defineFeature } from '../../core/define-feature';
import { FulfilmentController } from './fulfilment-controller';

/** Delivers all paid orders, whichever window sold them. */
export const fulfilmentFeature = defineFeature({ controllers: [FulfilmentController] });
