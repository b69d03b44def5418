import type { Feature } from '../../core/define-feature';
import { bytedanceFeature } from '../../platform/hosts/bytedance/feature';

export const platformFeatures: readonly Feature[] = [bytedanceFeature];
