/*
 * Vibrates and exits through the host object that a subclass supplies. Both calls are started
 * without waiting, and their outcome is ignored.
 */
import { PlatformBase, VibrateType } from '../../platform-base';
import { hostCallSucceeds } from '../host-call';
import type { QuickGameHost } from './host';

/** What the platforms Huawei and Vivo have in common. */
export abstract class QuickGamePlatform extends PlatformBase {
  protected abstract readonly host: QuickGameHost;

  override enablePrivacy(): boolean {
    return true;
  }

  protected override onVibrate(type: VibrateType): void {
    const { vibrateShort, vibrateLong } = this.host;
    void hostCallSucceeds(type === VibrateType.Light ? vibrateShort : vibrateLong, {});
  }

  override exitGame(): void {
    // This comes first, because the game may stop running once the host gets the exit call.
    this.restartOnReturn();
    void hostCallSucceeds(this.host.exitApplication, {});
  }
}
