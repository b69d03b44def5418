import { RunFlag } from '../../activities/run-flag';
import { AudioPath } from '../../core/audio-path';
import { registered, timers } from '../../engine';
import { AnswerViewController, BaseViewController } from '../../ui';
import type { ClaimResult } from '../rank/claim-settlement';
import { League } from './league';
import type { Settlement } from './settlements';
import type { TabPastRankView } from './tab-past-rank-view';
import type { TabRankHonorView } from './tab-rank-honor-view';
import type { TabRankRewardView } from './tab-rank-reward-view';
import type { TabRankRuleView } from './tab-rank-rule-view';
import type { TabRankTipView } from './tab-rank-tip-view';

/** Shows how a past week ended for the player. Its button claims the reward. */
@registered('TabRankRewardViewController')
export class TabRankRewardViewController extends AnswerViewController<
  TabRankRewardView,
  ClaimResult
> {
  override readonly interrupts = true;
  override readonly sounds = [AudioPath.SFX_LEVELUP, AudioPath.CHEST_APPEAR];

  get HasUnclaimed(): boolean {
    return League.instance.HasUnclaimed;
  }

  /** Resolves when the window has closed. */
  async showRankAwardPanel(result: Settlement): Promise<ClaimResult> {
    return (await this.ask(result)) ?? 'failed';
  }
}

/**
 * Shows the player's titles, of which the player can wear one. `ask` resolves to true when the
 * player closes the window.
 */
@registered('TabRankHonorViewController')
export class TabRankHonorViewController extends AnswerViewController<TabRankHonorView, true> {
  override readonly sounds = [AudioPath.SFX_LEVELUP];
}

@registered('TabRankTipViewController')
export class TabRankTipViewController extends BaseViewController<TabRankTipView> {
  private readonly seen = new RunFlag('com.game.tabRank.tipSeen');

  get isFirstShow(): boolean {
    return !this.seen.isSet;
  }

  /**
   * Shows all steps of the explanation at once, leaves the player a moment to see them, and closes
   * the window.
   */
  async skipAnimationAndClose(): Promise<void> {
    const wereAppearing = this.view?.areStepsAppearing;
    this.view?.showAll();
    if (wereAppearing) await timers.sleep(0.5);
    this.hideView();
    await this.untilClosed();
  }

  override viewDidDisappear(): void {
    this.seen.isSet = true;
  }
}

@registered('TabRankRuleViewController')
export class TabRankRuleViewController extends BaseViewController<TabRankRuleView> {}

@registered('TabPastRankViewController')
export class TabPastRankViewController extends BaseViewController<TabPastRankView> {}
