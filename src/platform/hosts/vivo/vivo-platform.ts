/*
 * Tells the game which platform and SDK settings apply on Vivo, and copies text through the host.
 * Vibration and exit are inherited from QuickGamePlatform.
 */
import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { pbMsg } from '../../../protocol/messages';
import type { SDKInfo } from '../../sdk-info';
import { ANSWER_TIMEOUT, hostCallSucceeds } from '../host-call';
import { QuickGamePlatform } from '../quick-game/quick-game-platform';
import { qg } from './host';
import { createMiniVivoInfo } from './sdk-info';

export class VivoPlatform extends QuickGamePlatform {
  /**
   * Looked up when the platform is constructed, so the global `qg` must exist by then.
   */
  protected readonly host = qg();

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.MiniVivo;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_VIVO_MINI;
  }
  sdkInfo(): SDKInfo {
    return createMiniVivoInfo();
  }

  override copyToClipboard(text: string): Promise<boolean> {
    // The caller waits for this result, so the call gets a time limit.
    return hostCallSucceeds(this.host.setClipboardData, { text }, ANSWER_TIMEOUT);
  }
}

export { VivoPlatform as Adapter };
