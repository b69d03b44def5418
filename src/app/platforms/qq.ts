/*
 * Lists the features for QQ. Apart from the host feature, it differs from ByteDance only at the
 * end, where qqPerksFeature stands instead of the sidebar and the subscription feature.
 */
import type { Feature } from '../../core/define-feature';
import { hostButtonsFeature } from '../../perks/buttons';
import { qqPerksFeature } from '../../perks/qq/feature';
import { miniGameAnalyticsFeature } from '../../platform/analytics/mini-game';
import { loginRenewalFeature } from '../../platform/authorize/feature';
import { iosPaymentGuideFeature } from '../../platform/hosts/mini-game/ios-purchase-feature';
import { qqFeature } from '../../platform/hosts/qq/feature';

export const platformFeatures: readonly Feature[] = [
  qqFeature,
  iosPaymentGuideFeature,
  miniGameAnalyticsFeature,
  loginRenewalFeature,
  hostButtonsFeature,
  qqPerksFeature,
];
