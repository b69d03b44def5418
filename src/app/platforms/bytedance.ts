/*
 * Lists the features that the game adds on ByteDance, among them a sidebar and a subscription
 * feature of its own. The export has the same name and type as in the other platforms' modules, so
 * one module can take another's place.
 */
import type { Feature } from '../../core/define-feature';
import { hostButtonsFeature } from '../../perks/buttons';
import { sidebarFeature } from '../../perks/sidebar/feature';
import { dySubscribeFeature } from '../../perks/subscribe/dy-feature';
import { miniGameAnalyticsFeature } from '../../platform/analytics/mini-game';
import { loginRenewalFeature } from '../../platform/authorize/feature';
import { bytedanceFeature } from '../../platform/hosts/bytedance/feature';
import { iosPaymentGuideFeature } from '../../platform/hosts/mini-game/ios-purchase-feature';

export const platformFeatures: readonly Feature[] = [
  bytedanceFeature,
  iosPaymentGuideFeature,
  miniGameAnalyticsFeature,
  loginRenewalFeature,
  hostButtonsFeature,
  sidebarFeature,
  dySubscribeFeature,
];
