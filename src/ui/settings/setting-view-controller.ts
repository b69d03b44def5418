import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { PrefUtils } from '../../core/pref-utils';
import { registered } from '../../engine';
import { MainViewController } from '../main/main-view-controller';
import { quickBuild } from './switches';

/** What the player has set. He does it in the drawer, so there is no window of its own. */
@registered('SettingViewController')
export class SettingViewController extends BaseController {
  /** He wants no build buttons at the things of his rooms. */
  get isCloseQuickUpgrade(): boolean {
    return !quickBuild.isOn;
  }

  /** A switch of the boards by its key of `GamePreferenceKey`. */
  switchStateForBoard(key: string): boolean {
    return PrefUtils.getBool(key, false);
  }

  showView(): void {
    Entry.require(MainViewController).openDrawer();
  }
}
