/*
 * Lists the features for OPPO: its own host feature, and the analytics and login renewal that the
 * mini-game platforms share.
 */
import type { Feature } from '../../core/define-feature';
import { miniGameAnalyticsFeature } from '../../platform/analytics/mini-game';
import { loginRenewalFeature } from '../../platform/authorize/feature';
import { oppoFeature } from '../../platform/hosts/oppo/feature';

export const platformFeatures: readonly Feature[] = [
  oppoFeature,
  miniGameAnalyticsFeature,
  loginRenewalFeature,
];
