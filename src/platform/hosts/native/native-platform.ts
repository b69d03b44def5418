import { PlatformBase } from '../../platform-base';

/** The game as an installed app, inside its Android or iOS shell. */
export abstract class NativePlatform extends PlatformBase {
  override usePemlorPrivacy(): boolean {
    return true;
  }
  override enableBtnSpine(): boolean {
    return false;
  }
}
