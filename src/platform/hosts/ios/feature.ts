import { defineFeature } from '../../../core/define-feature';

export const iosFeature = defineFeature({});
