import type { Feature } from '../../core/define-feature';
import { huaweiFeature } from '../../platform/hosts/huawei/feature';

export const platformFeatures: readonly Feature[] = [huaweiFeature];
