import { fade, type Node } from '../../engine';
import {
  cancelProfileRequest,
  hasUnsharedProfile,
  obtainProfile,
} from '../../platform/login/profile';

/**
 * The latest prompt. A new prompt ends the previous one, which must then neither hide the button
 * nor cancel the new prompt.
 */
let latest: Promise<boolean> | null = null;

/**
 * Shows `button` to a player without a public profile, until a tap on it shares the profile of the
 * host's account. Returns whether the player did so.
 */
export async function promptToShareProfile(button: Node): Promise<boolean> {
  if (!hasUnsharedProfile()) return false;
  fade(button, true);
  const asking = obtainProfile(button);
  latest = asking;
  const hasProfile = await asking;
  if (latest !== asking) return hasProfile;
  if (button.isValid) fade(button, false);
  cancelProfileRequest();
  return hasProfile;
}
