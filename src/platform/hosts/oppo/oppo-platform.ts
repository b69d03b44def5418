/*
 * Tells the game which platform it runs on and how that platform differs from the defaults in
 * `PlatformBase`.
 */
import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { pbMsg } from '../../../protocol/messages';
import { PlatformBase } from '../../platform-base';
import type { SDKInfo } from '../../sdk-info';
import { createOppoMiniInfo } from './sdk-info';

export class OppoPlatform extends PlatformBase {
  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.OPPO_MINI;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_OPPO_MINI;
  }
  sdkInfo(): SDKInfo {
    return createOppoMiniInfo();
  }

  override enablePrivacy(): boolean {
    return true;
  }

  /**
   * Vibration is turned off twice: this answer says that there is none, and `onVibrate` does
   * nothing if it is called anyway.
   */
  override canVibrate(): boolean {
    return false;
  }
  protected override onVibrate(): void {}
}

/**
 * The QQ platform is exported under the same name, so an importer needn't know the class.
 */
export { OppoPlatform as Adapter };
