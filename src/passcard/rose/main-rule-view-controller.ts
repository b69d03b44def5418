import { registered } from '../../engine';
import { PlayerPrefs } from '../../player/player-prefs';
import { PassRuleViewController } from '../window/dialog-controllers';

const FIRST_SHOW = 'main_rule_first_show';

/** The rules of the rose pass, which come once by themselves. */
@registered('MainRuleViewController')
export class MainRuleViewController extends PassRuleViewController {
  override get viewName(): string {
    return 'PassRuleView';
  }

  get isFirstShow(): boolean {
    return PlayerPrefs.getBool(FIRST_SHOW, true);
  }

  override viewWillAppear(): void {
    PlayerPrefs.setBool(FIRST_SHOW, false);
  }
}
