import { Logger } from '../../core/logger';
import { tip } from '../../core/tips-manager';
import type { Node } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { PlatformManager } from '../platform-manager';
import { SDKManager } from '../sdk-manager';
import { FinalLoginError, renewLogin } from './renew-login';

export const stopAskingForProfile = (): void => PlatformManager.instance.platform.cleanLogin();

/** The host has a profile that this player could show. */
export const lacksProfile = (): boolean =>
  PlatformManager.instance.platform.hasProfiles() &&
  !PlayerManager.instance.userData.playerData.isWechatLogined;

/**
 * Lets a player without a name show the host's profile, by a tap on `place`; the host lays its own
 * button over it. Returns whether the player has done so.
 */
export async function askForProfile(place: Node): Promise<boolean> {
  const agent = SDKManager.Login.anyAgent();
  if (!agent || !lacksProfile()) return false;
  try {
    const proof = await PlatformManager.instance.platform.login(place);
    await renewLogin(agent, proof).catch((error: unknown) => {
      // Whoever plays on elsewhere is told that instead.
      if (!(error instanceof FinalLoginError)) tip('profile_failed');
      throw error;
    });
    // A window may have asked again while the login was on its way.
    stopAskingForProfile();
    return true;
  } catch (error) {
    Logger.info(`The player stays without a profile: ${error}`);
    return false;
  }
}
