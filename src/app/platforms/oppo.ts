import type { Feature } from '../../core/define-feature';
import { oppoFeature } from '../../platform/hosts/oppo/feature';

export const platformFeatures: readonly Feature[] = [oppoFeature];
