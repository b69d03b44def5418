import { EventManager } from '../../../core/event-manager';
import { EventName } from '../../../core/event-name';
import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { Logger } from '../../../core/logger';
import { pbMsg } from '../../../protocol/messages';
import type { LaunchOptions } from '../../launch-options';
import { PlatformBase, VibrateType } from '../../platform-base';
import type { SDKInfo } from '../../sdk-info';
import { tip } from '../../tip';
import { callHost, tryHost } from '../host-call';
import { readLaunchOptions } from '../life-cycle';
import { qg } from './host';
import { createHuaweiMiniInfo } from './sdk-info';

export class HuaweiMiniPlatform extends PlatformBase {
  /** The game has an icon on the desktop. */
  private isShortCut = false;

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.HUAWEI_MINI;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_HUAWEI_MINI;
  }
  version(): string {
    return '2.1.6';
  }
  sdkInfo(): SDKInfo {
    return createHuaweiMiniInfo();
  }
  override os(): string {
    return 'android';
  }

  override init(): void {
    callHost(qg().hasShortcutInstalled, {}).then(
      (isInstalled) => this.setShortcut(isInstalled),
      (error) => Logger.info(`The shortcut is unknown: ${error}`),
    );
  }

  override enablePrivacy(): boolean {
    return true;
  }
  override enableAutoLogin(): boolean {
    return false;
  }
  override enableLoginRetryBtn(): boolean {
    return true;
  }
  override checkCanAddShortcut(): boolean {
    return !this.isShortCut;
  }

  override async addDesktop(): Promise<void> {
    if (await tryHost(qg().installShortcut, {})) this.setShortcut(true);
    else tip('shortcut_failed');
  }

  protected override onVibrate(type: VibrateType): void {
    void tryHost(qg()[type === VibrateType.Light ? 'vibrateShort' : 'vibrateLong'], {});
  }

  override copyToClipboard(data: string): Promise<boolean> {
    return tryHost(qg().setClipboardData, { data });
  }

  override exitGame(): void {
    void tryHost(qg().exitApplication, {});
  }

  /** This host puts a link's keys among the options themselves. */
  override getLaunchOptions(): LaunchOptions {
    return readLaunchOptions({ query: qg().getLaunchOptionsSync() });
  }

  private setShortcut(isInstalled: boolean): void {
    this.isShortCut = isInstalled;
    EventManager.dispatch(EventName.UPDATE_BUTTONS);
  }
}

export { HuaweiMiniPlatform as Adapter };
