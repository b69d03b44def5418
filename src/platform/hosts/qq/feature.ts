import { defineFeature } from '../../../core/define-feature';

export const qqFeature = defineFeature({});
