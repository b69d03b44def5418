import { registered } from '../../../../engine';
import { PlayerPrefs } from '../../../../player/player-prefs';
import { BaseViewController } from '../../../../ui';
import type { ThemeView } from './theme-view';

/** Preference: the player has been there, and needs no guide to it. */
export const ThemeViewOpened = 'com.game.theme.opened';

/** Lets the player choose the look of the board, and who comes to the order cards. */
@registered('ThemeViewController')
export class ThemeViewController extends BaseViewController<ThemeView> {
  override viewWillAppear(): void {
    PlayerPrefs.setBool(ThemeViewOpened, true);
  }
}
