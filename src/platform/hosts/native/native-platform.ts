import { UserType } from '../../../core/game-enum';
import { PlatformBase } from '../../platform-base';
import { LoginChannel } from '../../sdk-info';
import { ServerConfigManager } from '../../server-config-manager';

/** An app of its own, inside the Android or the iOS shell. */
export abstract class NativePlatform extends PlatformBase {
  /** Only WeChat's players and those of builds with guests come back without being asked. */
  override enableLoginChoice(wasLoggedIn: boolean, userType: UserType): boolean {
    if (!wasLoggedIn || ServerConfigManager.isInReview) return true;
    const { loginSDKParameters } = this.sdkInfo();
    const hasGuests = loginSDKParameters.some(({ channel }) => channel === LoginChannel.Default);
    return userType !== UserType.Wechat && !hasGuests;
  }

  override usePemlorPrivacy(): boolean {
    return true;
  }
  override enableBtnSpine(): boolean {
    return false;
  }
}
