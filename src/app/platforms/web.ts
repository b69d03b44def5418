import type { Feature } from '../../core/define-feature';
import { webFeature } from '../../platform/hosts/web/feature';

export const platformFeatures: readonly Feature[] = [webFeature];
