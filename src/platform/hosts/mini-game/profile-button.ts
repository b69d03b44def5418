import type { Scope } from '../../../core/port';
import { hostDrawnButtons } from '../../../ui/drawer/ports';
import { cancelProfileRequest, obtainProfile } from '../../login/profile';

/**
 * Lets a player without a name use the name and the picture of their account at the host. The
 * player agrees to this by tapping the avatar in the drawer.
 */
export function askForProfileInDrawer(scope: Scope): void {
  scope.add(hostDrawnButtons, {
    show: ({ avatar, redraw }) => void obtainProfile(avatar).then((has) => has && redraw()),
    hide: cancelProfileRequest,
  });
}
