import { storedLogin } from '../../player/stored-login';
import { PlayerIdButton } from '../../ui/player-id-button';
import { PlatformManager } from '../platform-manager';

/** Shows the player's id in dialogs that appear before the game is open. A tap copies the id. */
export class PlayerIdPart extends PlayerIdButton {
  constructor() {
    super((text) => PlatformManager.instance.platform.copyToClipboard(text));
  }

  /**
   * Shows the text that the server has sent for the player, or else the id of the player who was
   * logged in here last.
   */
  override showId(told = ''): void {
    const id = told || (storedLogin.read()?.uid ?? '');
    super.showId(id);
    this.node.active = id !== '';
  }
}
