/*
 * Lists the features for WeChat. Gravity analytics, the club, the plugin activity and this
 * subscription feature appear on no other platform here; ByteDance has a separate subscription
 * module. The host buttons of ByteDance, Huawei and QQ are not part of this list.
 */
import type { Feature } from '../../core/define-feature';
import { clubFeature } from '../../perks/club/feature';
import { pluginActivityFeature } from '../../perks/plugin/feature';
import { subscribeFeature } from '../../perks/subscribe/feature';
import { miniGameAnalyticsFeature } from '../../platform/analytics/mini-game';
import { miniGameGravityFeature } from '../../platform/analytics/mini-game-gravity';
import { loginRenewalFeature } from '../../platform/authorize/feature';
import { iosPaymentGuideFeature } from '../../platform/hosts/mini-game/ios-purchase-feature';
import { wechatFeature } from '../../platform/hosts/wechat/feature';

export const platformFeatures: readonly Feature[] = [
  wechatFeature,
  iosPaymentGuideFeature,
  miniGameAnalyticsFeature,
  miniGameGravityFeature,
  loginRenewalFeature,
  subscribeFeature,
  clubFeature,
  pluginActivityFeature,
];
