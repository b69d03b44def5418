import { PlatformBase } from '../../platform-base';

/** The game as an app of its own, inside the Android or the iOS shell. */
export abstract class NativePlatform extends PlatformBase {
  override usePemlorPrivacy(): boolean {
    return true;
  }
  override enableBtnSpine(): boolean {
    return false;
  }
}
