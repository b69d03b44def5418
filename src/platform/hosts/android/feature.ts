/*
 * Registers nothing for Android, because the definition is empty.
 */
import { defineFeature } from '../../../core/define-feature';

export const androidFeature = defineFeature({});
