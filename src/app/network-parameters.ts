/*
 * Collects facts about the build, the platform and the login SDK, and stores them in the shared
 * network session and in analytics. Preparation.run calls it after SDKManager.setup and before its
 * first request, and again on each new attempt.
 */
import { AssetBundleInfoChecker } from '../core/assets/asset-bundle-info-checker';
import { GameUtils } from '../core/game-utils';
import { PlatformManager } from '../platform/platform-manager';
import { SDKManager } from '../platform/sdk-manager';
import { DefaultBaseURL } from '../protocol/network-defines';
import { NetworkManager } from '../protocol/network-manager';

/** Sets the address of the game server, and what every request says about this build. */
export function configureNetworkParams(): void {
  const build = AssetBundleInfoChecker.currentBundleBuildInfo;
  // An empty address falls back to the default too, which ?? would not do.
  NetworkManager.setupDefaultBaseURL(build?.baseUrl || DefaultBaseURL);
  NetworkManager.registerInterpolators();
  SDKManager.Analytics.setCommonParameters('env', GameUtils.isTest() ? 'test' : 'release');
  const { platform } = PlatformManager.instance;
  // Without a login agent or SDK info, the value is an empty text instead of undefined.
  const parameters = {
    os: platform.os(),
    plat: platform.pbPlatformType(),
    vName: platform.version(),
    appId: SDKManager.Login.anyAgent()?.appId() ?? '',
    inviteUid: platform.getLaunchQuery().inviteUid,
    channel: SDKManager.sdkInfo?.requestChannel ?? '',
  };
  const { configuration } = NetworkManager.session;
  for (const [key, value] of Object.entries(parameters)) configuration.addParamerter(key, value);
}
