/*
 * Lists the features for Huawei. It shares host buttons, analytics and login renewal with
 * ByteDance and QQ, but has no payment guide for iOS.
 */
import type { Feature } from '../../core/define-feature';
import { hostButtonsFeature } from '../../perks/buttons';
import { miniGameAnalyticsFeature } from '../../platform/analytics/mini-game';
import { loginRenewalFeature } from '../../platform/authorize/feature';
import { huaweiFeature } from '../../platform/hosts/huawei/feature';

export const platformFeatures: readonly Feature[] = [
  huaweiFeature,
  miniGameAnalyticsFeature,
  loginRenewalFeature,
  hostButtonsFeature,
];
