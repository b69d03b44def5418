import { Logger } from '../../core/logger';
import type { Node } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import { SDKManager } from '../sdk-manager';

export const stopAskingForProfile = (): void => SDKManager.Platform.platform.cleanLogin();

/**
 * Lets a player without a name show the host's profile, by a tap on `place`; the host lays its own
 * button over it. Returns whether the player has done so.
 */
export async function askForProfile(place: Node): Promise<boolean> {
  if (PlayerManager.instance.userData.playerData.isWechatLogined) return false;
  try {
    const profile = await SDKManager.Platform.platform.login(place);
    const request = await SDKManager.Login.anyAgent()?.serverLoginRequest(profile).sendAsync();
    const login = request?.response?.takeResponsePart(pbMsg.NsUserLogin);
    if (!login?.isSuccess) return false;
    // The host's account is another player's by now, and this record must not become theirs.
    if (login.content.uid !== PlayerManager.instance.userData.userId) return false;
    PlayerManager.instance.updateUserInfo(login.content);
    // A window may have asked again while the login was on its way.
    stopAskingForProfile();
    return true;
  } catch (error) {
    Logger.info(`The player stays without a profile: ${error}`);
    return false;
  }
}
