/*
 * Adapts the game to the Android shell, where one build target serves several stores. The store's
 * name, read from the shell, selects the services, the way the privacy page opens and the way the
 * game exits. Other work goes to the shell's own methods.
 */
import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { pbMsg } from '../../../protocol/messages';
import type { SDKInfo } from '../../sdk-info';
import { NativeManager } from '../native/native-manager';
import { NativePlatform } from '../native/native-platform';
import { QhNative } from './qh-native';
import { createAndroidStoreInfo } from './sdk-info';
import { TolvNative } from './tolv-native';
import { WZNative } from './wz-native';

/**
 * Stores whose SDK closes the game, for example after a question of its own. Each function returns
 * whether the SDK does that now.
 */
const exits: ReadonlyMap<string, () => boolean> = new Map([
  ['QH', QhNative.exitGame],
  ['wz', WZNative.exit],
  ['taptap', TolvNative.exit],
]);

export class AndroidPlatform extends NativePlatform {
  /**
   * Read once for each adapter. It must match the store keys exactly, including upper and lower
   * case.
   */
  private readonly store = NativeManager.getNativeChannel();

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.ANDROID;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_ANDROID;
  }
  sdkInfo(): SDKInfo {
    return createAndroidStoreInfo(this.store);
  }
  override os(): string {
    return 'android';
  }

  override enableMainPrivacy(): boolean {
    return true;
  }
  override enablePassRoomShareReward(): boolean {
    return false;
  }

  override pemlorPrivacyURL(): string {
    return NativeManager.getPrivacyUrl();
  }
  override pemlorUserURL(): string {
    return NativeManager.getUserUrl();
  }

  /**
   * Only the QH store opens the privacy page through the shell; the others keep the inherited
   * behaviour.
   */
  override tryOpenPrivacyPage(): boolean {
    return this.store === 'QH' ? NativeManager.showProivacy() : super.tryOpenPrivacyPage();
  }

  protected override onVibrate(): void {
    NativeManager.call('NativeUtils', 'vibrator');
  }

  override exitGame(): void {
    // The shell ends the game if the store has no entry in `exits` or its SDK returns false. For
    // 'mpg233' the lookup gives undefined, so the shell's exit runs.
    if (!exits.get(this.store)?.()) NativeManager.call('NativeUtils', 'exit');
  }
}

export { AndroidPlatform as Adapter };
