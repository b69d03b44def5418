/*
 * Answers the game's questions about the iOS app, and passes device actions on to the native class
 * `NativeUtils`. Payment and logout both depend on `ServerConfigManager.isInReview`, with opposite
 * results. Neither answer is stored here, so a changed flag counts the next time the game asks.
 */
import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { pbMsg } from '../../../protocol/messages';
import { VibrateType } from '../../platform-base';
import type { SDKInfo } from '../../sdk-info';
import { ServerConfigManager } from '../../server-config-manager';
import { NativeManager } from '../native/native-manager';
import { NativePlatform } from '../native/native-platform';
import { createAppleInfo } from './sdk-info';

/**
 * The iOS app. While the app store reviews a version, players get other ways to log in, and a way
 * to delete their account.
 */
export class iOSPlatform extends NativePlatform {
  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.IOS;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_IOS;
  }
  sdkInfo(): SDKInfo {
    return createAppleInfo();
  }
  override os(): string {
    return 'ios';
  }

  override init(): void {
    NativeManager.call('NativeUtils', 'requestIDFA');
  }

  override enableReview(): boolean {
    return true;
  }
  override enablePrivacy(): boolean {
    return true;
  }
  /**
   * During a review this is false while `hasLogout` is true; otherwise it is the other way round.
   */
  override isPayEnabled(): boolean {
    return !ServerConfigManager.isInReview;
  }
  override shouldDeleteAccountWhenLogout(): boolean {
    return true;
  }
  override get hasLogout(): boolean {
    return ServerConfigManager.isInReview;
  }

  /**
   * `VibrateType[type]` turns the enum's number back into its name, so renaming a member changes
   * what the native side receives.
   */
  protected override onVibrate(type: VibrateType): void {
    NativeManager.call('NativeUtils', 'vibrate:', VibrateType[type]);
  }

  override async copyToClipboard(text: string): Promise<boolean> {
    return NativeManager.callSucceeds('NativeUtils', 'setClipboard:', text);
  }

  override exitGame(): void {
    NativeManager.call('NativeUtils', 'exit');
  }
}

export { iOSPlatform as Adapter };
