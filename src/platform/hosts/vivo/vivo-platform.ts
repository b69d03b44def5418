import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { pbMsg } from '../../../protocol/messages';
import { PlatformBase, VibrateType } from '../../platform-base';
import type { SDKInfo } from '../../sdk-info';
import { tryHost } from '../host-call';
import { qg } from './host';
import { createMiniVivoInfo } from './sdk-info';

export class VivoPlatform extends PlatformBase {
  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.MiniVivo;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_VIVO_MINI;
  }
  version(): string {
    return '2.1.3';
  }
  sdkInfo(): SDKInfo {
    return createMiniVivoInfo();
  }

  override enablePrivacy(): boolean {
    return true;
  }
  override enableAutoLogin(): boolean {
    return false;
  }

  protected override onVibrate(type: VibrateType): void {
    void tryHost(qg()[type === VibrateType.Medium ? 'vibrateLong' : 'vibrateShort'], {});
  }

  override copyToClipboard(text: string): Promise<boolean> {
    return tryHost(qg().setClipboardData, { text });
  }

  override exitGame(): void {
    void tryHost(qg().exitApplication, {});
  }
}

export { VivoPlatform as Adapter };
