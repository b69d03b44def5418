import { Logger } from '../../core/logger';
import { tip } from '../../core/tips-manager';
import type { Node } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { PlatformManager } from '../platform-manager';
import { SDKManager } from '../sdk-manager';
import { FinalLoginError, renewLogin } from './renew-login';

export const cancelProfileRequest = (): void => PlatformManager.instance.platform.cleanLogin();

/** Whether the host has player profiles, and this player hasn't shared theirs yet. */
export const hasUnsharedProfile = (): boolean =>
  PlatformManager.instance.platform.hasProfiles() &&
  !PlayerManager.instance.userData.playerData.isWechatLogined;

/**
 * Asks a player without a name to share their profile from the host. To agree, the player taps
 * `tapArea`, which the host covers with its own button. Returns whether the game got the profile.
 */
export async function obtainProfile(tapArea: Node): Promise<boolean> {
  const agent = SDKManager.Login.anyAgent();
  if (!agent || !hasUnsharedProfile()) return false;
  try {
    const proof = await PlatformManager.instance.platform.login(tapArea);
    await renewLogin(agent, proof).catch((error: unknown) => {
      // If the player has continued on another device, a separate dialog says so.
      if (!(error instanceof FinalLoginError)) tip('profile_failed');
      throw error;
    });
    // Cancels a second request for the profile, which a window may have made while this login was
    // under way.
    cancelProfileRequest();
    return true;
  } catch (error) {
    Logger.info(`The game did not get the player's profile: ${error}`);
    return false;
  }
}
