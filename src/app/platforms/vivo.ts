/*
 * Lists the features for vivo, which are the same as for OPPO except for the host feature.
 */
import type { Feature } from '../../core/define-feature';
import { miniGameAnalyticsFeature } from '../../platform/analytics/mini-game';
import { loginRenewalFeature } from '../../platform/authorize/feature';
import { vivoFeature } from '../../platform/hosts/vivo/feature';

export const platformFeatures: readonly Feature[] = [
  vivoFeature,
  miniGameAnalyticsFeature,
  loginRenewalFeature,
];
