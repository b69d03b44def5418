/*
 * Adapts the Huawei quick-game host to the platform interface of the game. It keeps track of
 * whether a desktop icon exists, first by asking the host in `init` and later from the result of
 * `addDesktop`, and both paths announce the change to the buttons.
 */
import { EventManager } from '../../../core/event-manager';
import { EventName } from '../../../core/event-name';
import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { Logger } from '../../../core/logger';
import { tip } from '../../../core/tips-manager';
import { pbMsg } from '../../../protocol/messages';
import type { LaunchOptions } from '../../launch-options';
import type { SDKInfo } from '../../sdk-info';
import { ANSWER_TIMEOUT, callHost, hostCallSucceeds, tryOrNull } from '../host-call';
import { readLaunchOptions } from '../life-cycle';
import { QuickGamePlatform } from '../quick-game/quick-game-platform';
import { qg } from './host';
import { createHuaweiMiniInfo } from './sdk-info';

export class HuaweiMiniPlatform extends QuickGamePlatform {
  /**
   * Fetched while the platform is constructed, so construction throws if `qg` is missing.
   */
  protected readonly host = qg();
  /** Whether the game has an icon on the phone's desktop. */
  private isShortCut = false;

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.HUAWEI_MINI;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_HUAWEI_MINI;
  }
  sdkInfo(): SDKInfo {
    return createHuaweiMiniInfo();
  }
  override os(): string {
    return 'android';
  }

  /**
   * Doesn't wait for the host. Until an answer arrives, or if the call fails, the game assumes
   * that there is no icon and still allows adding one.
   */
  override init(): void {
    callHost(this.host.hasShortcutInstalled, {}).then(
      (isInstalled) => this.setHasShortcut(isInstalled),
      (error) => Logger.info(`The host did not say whether the game has a desktop icon: ${error}`),
    );
  }

  override checkCanAddShortcut(): boolean {
    return !this.isShortCut;
  }

  override async addDesktop(): Promise<void> {
    // This call has no time limit, so the promise stays pending for as long as the host is silent.
    if (await hostCallSucceeds(this.host.installShortcut, {})) this.setHasShortcut(true);
    else tip('shortcut_failed');
  }

  override copyToClipboard(data: string): Promise<boolean> {
    return hostCallSucceeds(this.host.setClipboardData, { data }, ANSWER_TIMEOUT);
  }

  /** This host puts a link's keys directly into the launch options, and not into a `query`. */
  override getLaunchOptions(): LaunchOptions {
    // If the host's call throws, `query` is null.
    return readLaunchOptions({ query: tryOrNull(() => this.host.getLaunchOptionsSync()) });
  }

  private setHasShortcut(isInstalled: boolean): void {
    // Set before the event goes out, so that a listener calling `checkCanAddShortcut` gets the new
    // answer.
    this.isShortCut = isInstalled;
    EventManager.dispatch(EventName.UPDATE_BUTTONS);
  }
}

export { HuaweiMiniPlatform as Adapter };
