import type { Scope } from '../../../core/port';
import { nativeButtons } from '../../../ui/drawer/ports';
import { askForProfile, stopAskingForProfile } from '../../login/profile';

/** A tap on the avatar in the drawer lets a player without a name show the host's profile. */
export function offerProfileInDrawer(scope: Scope): void {
  scope.add(nativeButtons, {
    show: ({ avatar, redraw }) => void askForProfile(avatar).then((has) => has && redraw()),
    hide: stopAskingForProfile,
  });
}
