/*
 * Lists the features for browsers, the only platform here with gameUpdateFeature.
 */
import type { Feature } from '../../core/define-feature';
import { webFeature } from '../../platform/hosts/web/feature';
import { gameUpdateFeature } from '../newer-game';

export const platformFeatures: readonly Feature[] = [webFeature, gameUpdateFeature];
