import { fade, type Node } from '../../engine';
import { askForProfile, lacksProfile, stopAskingForProfile } from '../../platform/login/profile';

/** A new prompt ends the one before it, which must then leave the button alone. */
let latest: Promise<boolean> | null = null;

/** Shows `button` to a player without a name until it is tapped. Returns whether it brought one. */
export async function promptForProfile(button: Node): Promise<boolean> {
  if (!lacksProfile()) return false;
  fade(button, true);
  const asking = askForProfile(button);
  latest = asking;
  const hasProfile = await asking;
  if (latest !== asking) return hasProfile;
  if (button.isValid) fade(button, false);
  stopAskingForProfile();
  return hasProfile;
}
