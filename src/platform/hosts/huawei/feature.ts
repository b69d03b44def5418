/*
 * Defines the Huawei feature, which adds no install steps or screens.
 */
import { defineFeature } from '../../../core/define-feature';

export const huaweiFeature = defineFeature({});
