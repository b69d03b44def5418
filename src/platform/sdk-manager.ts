import { playerPorts } from '../player/ports';
import { networkPort } from '../protocol/ports';
import { viewPorts } from '../ui/ports';
import type { AnalyticsValue } from './analytics/analytics-sdk-agent';
import { AnalyticsSDKManager } from './analytics/analytics-sdk-manager';
import { LoginSDKManager } from './login/login-sdk-manager';
import { PaySDKManager } from './pay-sdk-manager';
import { PlatformManager } from './platform-manager';
import type { AccountInfo } from './sdk-agent';
import type { SDKInfo } from './sdk-info';
import { SDKInfoManager } from './sdk-info-manager';

/** The way to every service outside the game. */
export class SDKManager {
  static readonly Login = new LoginSDKManager();
  static readonly Analytics = AnalyticsSDKManager.instance;
  static readonly Pay = PaySDKManager.instance;
  static readonly Platform = PlatformManager.instance;

  /** What the build for this platform talks to. */
  static sdkInfo: SDKInfo | null = null;

  /** Before the network is set up, whose requests name the build's channel. */
  static setup(): void {
    const platform = PlatformManager.instance.platform?.platformType();
    const info = new SDKInfoManager().infoFor(platform);
    SDKManager.sdkInfo = info;
    SDKManager.Login.setup(info?.loginSDKParameters ?? []);
    SDKManager.Analytics.setup(info?.analyticsSDKParameters ?? []);
    networkPort.androidNativeChannel = () => info?.android_native_channel ?? '';
    viewPorts.report = report;
    playerPorts.report = report;
    playerPorts.addToReports = (name, read) =>
      SDKManager.Analytics.setCommonParameterGetter(name, read);
  }

  /** Tells all of them who plays. */
  static setUserId(uid: string, info: AccountInfo): void {
    SDKManager.Analytics.setUserId(uid, info);
    SDKManager.Login.setUserId(uid, info);
  }
}

/** For the floors below, which can't reach the analytics. */
function report(event: string, parameters: Readonly<Record<string, AnalyticsValue>>): void {
  const building = AnalyticsSDKManager.instance.trackEvent(event);
  for (const [key, value] of Object.entries(parameters)) building.parameter(key, value);
  building.flush();
}
