import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { PrefUtils } from '../../core/pref-utils';
import { registered } from '../../engine';
import { MainViewController } from '../main/main-view-controller';
import { quickBuild } from './switches';

/** The player's settings. They are switches in the drawer, so there is no window of its own. */
@registered('SettingViewController')
export class SettingViewController extends BaseController {
  /** The player wants no price markers on room objects. */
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
