import { defineFeature } from '../../../core/define-feature';

export const wechatFeature = defineFeature({});
