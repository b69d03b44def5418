import type { Feature } from '../../core/define-feature';
import { androidFeature } from '../../platform/hosts/android/feature';

export const platformFeatures: readonly Feature[] = [androidFeature];
