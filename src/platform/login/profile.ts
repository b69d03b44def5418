import { Logger } from '../../core/logger';
import { tip } from '../../core/tips-manager';
import type { Node } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { PlatformManager } from '../platform-manager';
import { SDKManager } from '../sdk-manager';
import { FinalLoginError, renewLogin } from './renew-login';

export const cancelProfileRequest = (): void => PlatformManager.instance.platform.cleanLogin();

/** Whether the host has player profiles, and this player hasn't shown theirs yet. */
export const canAskForProfile = (): boolean =>
  PlatformManager.instance.platform.hasProfiles() &&
  !PlayerManager.instance.userData.playerData.isWechatLogined;

/**
 * Asks a player without a name to show their profile at the host. They agree with a tap on `place`,
 * over which the host lays its own button. Returns whether the game got the profile.
 */
export async function askForProfile(place: Node): Promise<boolean> {
  const agent = SDKManager.Login.anyAgent();
  if (!agent || !canAskForProfile()) return false;
  try {
    const proof = await PlatformManager.instance.platform.login(place);
    await renewLogin(agent, proof).catch((error: unknown) => {
      // A player who has continued on another device gets a message about that instead.
      if (!(error instanceof FinalLoginError)) tip('profile_failed');
      throw error;
    });
    // A window may have asked for the profile again while this login was under way.
    cancelProfileRequest();
    return true;
  } catch (error) {
    Logger.info(`The game did not get the player's profile: ${error}`);
    return false;
  }
}
