import { RunFlag } from '../../activities/run-flag';
import { registered } from '../../engine';
import { PassRuleViewController } from '../window/dialog-controllers';

/** The rules of the rose pass. They open without a tap only once for each player. */
@registered('MainRuleViewController')
export class MainRuleViewController extends PassRuleViewController {
  private readonly shown = new RunFlag('main_rule_shown');

  override get viewName(): string {
    return 'PassRuleView';
  }

  /** Whether the rules have never been opened. */
  get isFirstShow(): boolean {
    return !this.shown.isSet;
  }

  override viewWillAppear(): void {
    this.shown.isSet = true;
  }
}
