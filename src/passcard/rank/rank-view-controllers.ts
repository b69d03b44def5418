import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { Logger } from '../../core/logger';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { rewardsOfProps } from '../../player/reward-tables';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { type AnyView, BaseViewController } from '../../ui';
import { Winnings } from '../../ui/reward/winnings';
import { passWindowOf } from '../window/pass-card-view-controller';
import type { EventRanking } from './event-ranking';
import type { RankAwardView } from './rank-award-view';
import type { RankRuleView } from './rank-rule-view';
import { byRankName, type RankName, rankSettings } from './rank-settings';
import type { RankView } from './rank-view';
import { rankingOf } from './ranking-controller';
import type { SltGroupView } from './slt-group-view';

/**
 * The base of the ranking windows. Each event has four controllers, such as
 * "MainRankViewController", but all events share the views.
 */
export abstract class RankWindowController<V extends AnyView> extends BaseViewController<V> {
  readonly rankName!: RankName;

  get ranking(): EventRanking {
    return rankingOf(this.rankName);
  }
}

export class BaseRankViewController extends RankWindowController<RankView> {
  override get viewName(): string {
    return 'RankView';
  }

  /**
   * Opens the list if the ranking is available. `fromPass` says whether the player came from the
   * pass window or from the entrance button, for analytics.
   */
  tryShowRankView(fromPass = false): void {
    if (!this.ranking.isAvailable || this.view?.isActive()) return;
    this.showView();
    const { pass } = passWindowOf(this.rankName);
    pass.trackPbEvent('bp_rank_open', { open_type: fromPass ? 2 : 1 });
  }

  /** Closes the list and the windows that were opened from it, because the ranking is over. */
  hideRankWindows(): void {
    const { rule, group } = rankControllers;
    Entry.require(rule[this.rankName]).hideView();
    Entry.require(group[this.rankName]).hideView();
    this.hideView();
  }

  override viewDidDisappear(): void {
    this.ranking.clearRankData();
  }
}

export class BaseRankRuleViewController extends RankWindowController<RankRuleView> {
  override get viewName(): string {
    return 'RankRuleView';
  }

  /**
   * Opens the rules without a tap, unless the player has already seen them in full during this run.
   */
  showRule(): void {
    if (this.ranking.isFirstShow) this.showView();
  }

  leaveToEarnPoints(): void {
    const pass = passWindowOf(this.rankName);
    for (const window of [this, rankWindowOf(this.rankName), pass]) {
      if (window.isViewVisible) window.hideView();
    }
    pass.openPlaceToEarnPoints();
  }
}

export class BaseSltGroupViewController extends RankWindowController<SltGroupView> {
  private outcome: 'changed' | 'unchanged' = 'unchanged';

  override get viewName(): string {
    return 'SltGroupView';
  }

  /** Lets the player choose another group. */
  async popUpGroupSltPanel(): Promise<'changed' | 'unchanged'> {
    const { ranking } = this;
    const [groupMax, current] = await withWaitingScreen(
      Promise.all([ranking.requestMaxSltGroup(), ranking.requestRankGroup()]),
    );
    // If the player's own group isn't known, the window can't lock it. The player could then choose
    // it by mistake, and use up the only change.
    if (groupMax === null || current === null) {
      tip('UI_internet_error');
      return 'unchanged';
    }
    if (groupMax === 0)
      Logger.info(
        'The group choice stays closed, because the server has no ranking groups to offer.',
      );
    // While the server was asked, the run may have closed, and the ranking list with it.
    if (!groupMax || this.isViewVisible || !ranking.canChangeGroup) return 'unchanged';
    this.outcome = 'unchanged';
    await this.showUntilClosed({ groupMax, current });
    return this.outcome;
  }

  /**
   * Sends the chosen group to the server. If the server can't be reached, the window stays open for
   * another try.
   */
  async handleConfirm(chosenGroup: number): Promise<void> {
    // The live event may have ended while the player was choosing.
    if (!this.ranking.canChangeGroup) {
      tip('UI_national_end');
      return this.hideView();
    }
    const result = await withWaitingScreen(this.ranking.changeGroup(chosenGroup));
    if (result === 'failed') return tip('UI_internet_error');
    if (result === 'alreadyChanged') tip('event_rank_group_spent');
    this.outcome = 'changed';
    this.hideView();
  }
}

export class BaseRankAwardViewController extends RankWindowController<RankAwardView> {
  override readonly sounds = [AudioPath.PB_LEVEL_SHOW];

  override get viewName(): string {
    return 'RankAwardView';
  }

  /** Whether there are results to show and claim. */
  get canShowView(): boolean {
    return this.ranking.rankBalance.length > 0;
  }

  /**
   * Shows and claims the results one by one, including any that arrive in the meantime. Then it
   * shows all prizes together in one chest, because several rankings are settled on the last
   * morning of a run. After a failure, the remaining results wait until the next start of the game.
   */
  async showAndClaimAwards(): Promise<void> {
    const { rankBalance } = this.ranking;
    const prizes = new Winnings();
    for (;;) {
      const [record] = rankBalance;
      if (!record || !(await this.showUntilClosed(record))) break;
      const result = await this.ranking.claim(record);
      if (result === 'paid') prizes.hideUntilShown(rewardsOfProps(record.propsId));
      if (result !== 'failed') continue;
      tip('event_rank_claim_failed');
      break;
    }
    await prizes.show();
  }
}

/**
 * Creates a controller class for each event and registers it. Its name consists of the event's
 * prefix, `suffix` and "ViewController".
 */
function registerControllers<C extends RankWindowController<AnyView>>(
  Base: new () => C,
  suffix: string,
) {
  return byRankName((rankName) => {
    class Controller extends (Base as new () => object) {
      readonly rankName = rankName;
    }
    registered(`${rankSettings[rankName].word}${suffix}ViewController`)(Controller);
    return Controller as new () => C & Controller;
  });
}

export const rankControllers = {
  list: registerControllers(BaseRankViewController, 'Rank'),
  rule: registerControllers(BaseRankRuleViewController, 'RankRule'),
  group: registerControllers(BaseSltGroupViewController, 'SltGroup'),
  award: registerControllers(BaseRankAwardViewController, 'RankAward'),
};

export const rankWindowOf = (name: RankName): BaseRankViewController =>
  Entry.require(rankControllers.list[name]);
