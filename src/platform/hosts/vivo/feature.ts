import { defineFeature } from '../../../core/define-feature';

export const vivoFeature = defineFeature({});
