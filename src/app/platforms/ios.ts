import type { Feature } from '../../core/define-feature';
import { iosFeature } from '../../platform/hosts/ios/feature';

export const platformFeatures: readonly Feature[] = [iosFeature];
