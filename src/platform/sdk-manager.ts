import { AdSDKManager } from './ads/ad-sdk-manager';
import { AnalyticsSDKManager } from './analytics/analytics-sdk-manager';
import { hasConsent } from './consent';
import { LoginSDKManager } from './login/login-sdk-manager';
import { PaySDKManager } from './pay/pay-sdk-manager';
import { PlatformManager } from './platform-manager';
import type { AccountInfo } from './sdk-agent';
import type { SDKInfo } from './sdk-info';

/** Gives access to all services outside the game. */
export class SDKManager {
  static readonly Login = new LoginSDKManager();
  static readonly Analytics = AnalyticsSDKManager.instance;
  static readonly Pay = PaySDKManager.instance;
  static readonly Ad = AdSDKManager.instance;
  static readonly Platform = PlatformManager.instance;

  /** The services that this build uses; null before `setup`. */
  static sdkInfo: SDKInfo | null = null;

  /** Must run before the network is set up, because each request names the build's channel. */
  static setup(): void {
    const info = PlatformManager.instance.platform.sdkInfo();
    SDKManager.sdkInfo = info;
    SDKManager.Login.setup(info.loginSDKParameters);
    SDKManager.Pay.setup(info.paySDKParameter);
    SDKManager.Ad.setup(info.adSDKParameters);
    SDKManager.Analytics.setup(info.analyticsSDKParameters, hasConsent);
  }

  /** Tells the analytics, payment and login services who is playing. */
  static setUserId(uid: string, info: AccountInfo): void {
    SDKManager.Analytics.setUserId(uid, info);
    SDKManager.Pay.agent?.setUserId(uid, info);
    SDKManager.Login.setUserId(uid, info);
  }
}
