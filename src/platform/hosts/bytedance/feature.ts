import { defineFeature } from '../../../core/define-feature';

export const bytedanceFeature = defineFeature({});
