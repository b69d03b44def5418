import type { Feature } from '../../core/define-feature';
import { vivoFeature } from '../../platform/hosts/vivo/feature';

export const platformFeatures: readonly Feature[] = [vivoFeature];
