import type { Feature } from '../../core/define-feature';
import { qqFeature } from '../../platform/hosts/qq/feature';

export const platformFeatures: readonly Feature[] = [qqFeature];
