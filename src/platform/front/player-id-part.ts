import { storedLogin } from '../../player/stored-login';
import { PlayerIdButton } from '../../ui/player-id-button';
import { PlatformManager } from '../platform-manager';

/** The id before the player is in the game. */
export class PlayerIdPart extends PlayerIdButton {
  constructor() {
    super((text) => PlatformManager.instance.platform.copyToClipboard(text));
  }

  /** Shows what the server says of the player, or else who was logged in here last. */
  override showId(told = ''): void {
    const id = told || (storedLogin.read()?.uid ?? '');
    super.showId(id);
    this.node.active = id !== '';
  }
}
