import { Logger } from '../../core/logger';
import type { Node } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';

export const removeProfilePrompt = (): void => SDKManager.Platform.platform.cleanLogin();

/**
 * Lets a player without a name show the host's profile, by a tap on `button`; the host lays its own
 * button over it. Returns whether the player has done so.
 */
export async function promptForProfile(button: Node): Promise<boolean> {
  if (PlayerManager.instance.userData.playerData.isWechatLogined) return false;
  removeProfilePrompt();
  button.active = true;
  try {
    const profile = await SDKManager.Platform.platform.login(button);
    const request = await SDKManager.Login.anyAgent()?.serverLoginRequest(profile).sendAsync();
    const login = request?.response?.takeResponsePart(pbMsg.NsUserLogin);
    if (login?.isSuccess) PlayerManager.instance.updateUserInfo(login.content);
    return login?.isSuccess ?? false;
  } catch (error) {
    Logger.info(`No profile for the rankings: ${error}`);
    return false;
  } finally {
    if (button.isValid) button.active = false;
    removeProfilePrompt();
  }
}
