import { AudioPath } from '../../core/audio-path';
import { registered } from '../../engine';
import { AnswerViewController, BaseViewController, QueuedViewController } from '../../ui';
import type { ButterFlyUpgradeView, CongratsView } from './celebration-views';
import type { PassCardUnlockView } from './pass-card-unlock-view';
import type { PassRuleView } from './pass-rule-view';

/** Asks whether to buy a level with diamonds. */
@registered('PassCardUnlockViewController')
export class PassCardUnlockViewController extends AnswerViewController<PassCardUnlockView, true> {}

/** Shows the number of a new level, for every pass. */
@registered('ButterFlyUpgradeViewController')
export class ButterFlyUpgradeViewController extends QueuedViewController<ButterFlyUpgradeView> {
  override readonly sounds = [AudioPath.PB_LEVEL_SHOW];

  /** Celebrates the new level. Resolves when the window has closed or couldn't be shown. */
  showViewWithLevel(newLevel: number): Promise<void> {
    return new Promise((resolve) => this.enqueue(newLevel, () => resolve()));
  }
}

/** Congratulates the player on reaching the top level of a pass. */
@registered('CongratsViewController')
export class CongratsViewController extends BaseViewController<CongratsView> {
  override readonly sounds = [AudioPath.PB_LEVEL_SHOW];
}

/** The rules of a pass, unless its live event has a rules window of its own. */
@registered('PassRuleViewController')
export class PassRuleViewController extends BaseViewController<PassRuleView> {}
