import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { MainViewController } from '../main/main-view-controller';

/** The player's settings. They are switches in the drawer, so there is no window of its own. */
@registered('SettingViewController')
export class SettingViewController extends BaseController {
  showView(): void {
    Entry.require(MainViewController).openDrawer();
  }
}
