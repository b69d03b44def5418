import { registered } from '../../../../engine';
import { PlayerPrefs } from '../../../../player/player-prefs';
import { BaseViewController } from '../../../../ui';
import type { ThemeView } from './theme-view';

/**
 * Key of the preference that says whether the player has ever opened the theme window. After that,
 * the guide to this window isn't needed any more.
 */
export const ThemeViewOpened = 'com.game.theme.opened';

/**
 * Controls the window in which the player chooses the theme of the board and the NPCs who place
 * orders.
 */
@registered('ThemeViewController')
export class ThemeViewController extends BaseViewController<ThemeView> {
  override viewWillAppear(): void {
    PlayerPrefs.setBool(ThemeViewOpened, true);
  }
}
