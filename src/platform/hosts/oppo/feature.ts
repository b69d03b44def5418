/*
 * Defines a feature that has nothing to install.
 */
import { defineFeature } from '../../../core/define-feature';

export const oppoFeature = defineFeature({});
