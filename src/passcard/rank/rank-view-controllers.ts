import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { Logger } from '../../core/logger';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { rewardsOfProps } from '../../player/reward-tables';
import { whileWaiting } from '../../player/while-waiting';
import type { pbMsg } from '../../protocol/messages';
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

/** Each event has four of these, such as "MainRankViewController"; their views are shared by all. */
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

  /** `open_type` 1 is the entrance button, 2 the pass window. */
  tryShowRankView(fromPass = false): void {
    if (!this.ranking.isAvailable || this.view?.isActive()) return;
    this.showView();
    const { pass } = passWindowOf(this.rankName);
    pass.trackPbEvent('bp_rank_open', { open_type: fromPass ? 2 : 1 });
  }

  /** With the windows that it has opened: what they are about is over. */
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

  /** By itself only until it has been seen in this run. */
  showRule(): void {
    if (this.ranking.isFirstShow) this.showView();
  }

  goPlay(): void {
    const pass = passWindowOf(this.rankName);
    for (const window of [this, rankWindowOf(this.rankName), pass]) {
      if (window.isViewVisible) window.hideView();
    }
    pass.goEarnPoints();
  }
}

export class BaseSltGroupViewController extends RankWindowController<SltGroupView> {
  private hasChanged = false;

  override get viewName(): string {
    return 'SltGroupView';
  }

  /** Returns whether the player is in another group afterwards. */
  async popUpGroupSltPanel(): Promise<boolean> {
    const { ranking } = this;
    const [groupMax, current] = await whileWaiting(
      Promise.all([ranking.requestMaxSltGroup(), ranking.requestRankGroup()]),
    );
    if (groupMax === null) tip('UI_internet_error');
    if (groupMax === 0) Logger.info('There is no group to choose at the moment.');
    // The run may have closed while the server was asked, and its list with it.
    if (!groupMax || this.isViewVisible || !ranking.canChangeGroup) return false;
    this.hasChanged = false;
    await this.showUntilClosed({ groupMax, current });
    return this.hasChanged;
  }

  /** The window stays open while the server has not heard of it. */
  async handleConfirm(group: number): Promise<void> {
    // The run may have closed while the player was choosing.
    if (!this.ranking.canChangeGroup) {
      tip('UI_national_end');
      return this.hideView();
    }
    const result = await whileWaiting(this.ranking.selectGroup(group));
    if (result === 'failed') return tip('UI_internet_error');
    if (result === 'spent') tip('event_rank_group_spent');
    this.hasChanged = true;
    this.hideView();
  }
}

export class BaseRankAwardViewController extends RankWindowController<RankAwardView> {
  override readonly sounds = [AudioPath.PB_LEVEL_SHOW];

  override get viewName(): string {
    return 'RankAwardView';
  }

  get canShowView(): boolean {
    return this.ranking.rankBalance.length > 0;
  }

  /**
   * One result after the other, also those that come meanwhile, and then all their prizes in one chest:
   * the last morning of a run brings several. After a failure the rest waits for the next start.
   */
  async showRankAwards(): Promise<void> {
    const { rankBalance } = this.ranking;
    const prizes = new Winnings();
    for (;;) {
      const [record] = rankBalance;
      if (!record || !(await this.showRankAwardPanel(record))) break;
      const result = await this.ranking.claim(record);
      if (result === 'paid') prizes.add(rewardsOfProps(record.propsId));
      if (result !== 'failed') continue;
      tip('event_rank_claim_failed');
      break;
    }
    await prizes.show();
  }

  showRankAwardPanel(record: pbMsg.ActivityRankSettleRecord): Promise<boolean> {
    return this.showUntilClosed(record);
  }
}

/** Registers a subclass for each event: its word, then `suffix`. */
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
