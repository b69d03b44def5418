import type { Node } from '../../engine';
import { askForProfile, stopAskingForProfile } from '../../platform/login/profile';
import { PlayerManager } from '../../player/player-manager';

export const removeProfilePrompt = stopAskingForProfile;

/** Shows `button` to a player without a name until it is tapped. Returns whether it brought one. */
export async function promptForProfile(button: Node): Promise<boolean> {
  if (PlayerManager.instance.userData.playerData.isWechatLogined) return false;
  button.active = true;
  const hasProfile = await askForProfile(button);
  if (button.isValid) button.active = false;
  removeProfilePrompt();
  return hasProfile;
}
