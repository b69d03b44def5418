import { ActivityType } from '../../activities/activity-type';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import { waitUntilUntouched } from '../../core/until';
import { registered } from '../../engine';
import { playerPorts } from '../../player/ports';
import { Winnings } from '../../ui/reward/winnings';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { EventBannerViewController } from '../common/event-banner-view-controller';
import { EventPackViewController } from '../common/event-pack-view-controller';
import {
  EventPosterViewController,
  type PosterContent,
} from '../common/event-poster-view-controller';
import { EventViewController } from '../common/event-view-controller';
import { CATCHES_TO_RACE, FireflyController } from './firefly-controller';
import { FIREFLY_ASSETS, FireflyReceiveViewType, FireflyViewOpenType } from './firefly-define';
import {
  catchesForConsolation,
  FireflyMatchController,
  isTopStage,
  type RewardResult,
} from './firefly-match-controller';
import { type Prizes, rewardsOf } from './match-data';
import { fireflyHooks } from './ports';
import type { FireflyMatchView } from './views/firefly-match-view';

const reportedOpenTypes = {
  [FireflyViewOpenType.CheckOver]: 0,
  [FireflyViewOpenType.WindUpFormOpenGame]: 0,
  [FireflyViewOpenType.MatchFound]: 1,
  [FireflyViewOpenType.ClickButton]: 2,
};

interface MatchEnd {
  readonly viewType: FireflyReceiveViewType;
  readonly isTop: boolean;
}

@registered('FireflyMatchViewController')
export class FireflyMatchViewController extends EventViewController<FireflyMatchView> {
  readonly prefab = `${FIREFLY_ASSETS}/matchview/firefly_match_view`;
  readonly event = FireflyController.instance;
  override readonly sounds = [
    AudioPath.FIREFLY_FLY,
    AudioPath.FIREFLY_LIGHT,
    AudioPath.REWARD_OPEN,
  ];
  private claiming: Promise<RewardResult> | null = null;
  /** Key of the match whose unclaimed prize the player was already reminded of. */
  private remindedMatch = '';

  open(reportedTrigger: FireflyViewOpenType): void {
    if (this.isViewVisible) return;
    this.showView(undefined, (_, isShown) => {
      if (!isShown) return;
      playerPorts.report('match_activity_open', { open_type: reportedOpenTypes[reportedTrigger] });
    });
  }

  /**
   * Called when the player taps the event's button next to the room. Opens the match screen, or
   * says how many more fireflies the player needs for it.
   */
  tryEnterView(): void {
    const { isActivityOpen, canJoinMatch, fireflyData } = this.event;
    if (!isActivityOpen) tip('activity_offline');
    else if (canJoinMatch) this.open(FireflyViewOpenType.ClickButton);
    else {
      tip('firefly_catch_more', [CATCHES_TO_RACE - fireflyData.catchCount]);
      Entry.require(FireflyRuleViewController).showView();
    }
  }

  /**
   * Opens the match screen again for a player who left it before the prize was claimed, but only
   * once for each match. After that, the prize is claimed when the player opens the screen.
   */
  reopenForPrizeOnce(): void {
    const { matchKey } = FireflyMatchController.instance;
    if (this.claiming || this.remindedMatch === matchKey) return;
    this.remindedMatch = matchKey;
    fireflyHooks.matchOver.emit();
  }

  /**
   * Claims the prize and shows the windows with the result. They appear only once, even if the
   * screen is closed and opened again during the claim.
   */
  claimAndShowResult(): Promise<RewardResult> {
    this.claiming ??= this.claimAndShowWindows().finally(() => {
      this.claiming = null;
    });
    return this.claiming;
  }

  private async claimAndShowWindows(): Promise<RewardResult> {
    const { WinView, FailedView } = FireflyReceiveViewType;
    const match = FireflyMatchController.instance;
    const end = {
      viewType: match.getIsWin() ? WinView : FailedView,
      isTop: isTopStage(match.matchData.level),
    };
    const result = await match.receiveReward((late) => void this.showResultAndClose(late, end));
    if (result.isSucc) await this.showResultAndClose(result, end);
    return result;
  }

  private async showResultAndClose(prizes: Prizes, { viewType, isTop }: MatchEnd): Promise<void> {
    const isFail = !prizes.rankReward && !prizes.groupReward;
    const won = new Winnings();
    won.hideUntilShown(rewardsOf(prizes));
    // A reply can arrive late, when the player is already dragging something else.
    await waitUntilUntouched();
    // The match screen hides the counters, to which the prizes now fly.
    Entry.require(StatusBarViewController).showStateUI(true);
    if (!isFail) {
      const window = Entry.require(FireflyReceiveViewController);
      if (await window.showResultUntilClosed({ ...prizes, viewType })) won.flyRewards();
      else await won.show();
    }
    // The last window offers the next match, so it must not open if the run has closed in the
    // meantime.
    if (this.event.isActivityOpen) {
      await Entry.require(FireflyEndViewController).showResultUntilClosed({ isFail, isTop });
    }
    this.hideView();
  }
}

abstract class FireflyPoster extends EventPosterViewController {
  readonly event = FireflyController.instance;
}

@registered('FireflyRuleViewController')
export class FireflyRuleViewController extends FireflyPoster {
  readonly prefab = `${FIREFLY_ASSETS}/window/firefly_rule_view`;
}

/**
 * Says that the prize of the last match arrives by mail, because it wasn't claimed before the run
 * closed.
 */
@registered('FireflyCloseViewController')
export class FireflyCloseViewController extends FireflyPoster {
  readonly prefab = `${FIREFLY_ASSETS}/window/firefly_close_view`;
  override get canStayOpen(): boolean {
    return true;
  }

  override content(): PosterContent {
    const isWin = FireflyMatchController.instance.getIsWin();
    const message = i18nManager.getLabel(isWin ? 'firefly_won' : 'firefly_lost');
    return { labels: { message }, isCelebration: isWin };
  }
}

/** One of the windows that follow each other at the end of a match. */
abstract class ResultPoster<Result> extends FireflyPoster {
  protected result!: Result;

  /** Shows the window, and resolves when it has closed. Returns whether the player has seen it. */
  showResultUntilClosed(result: Result): Promise<boolean> {
    this.result = result;
    return this.showUntilClosed();
  }
}

interface Received extends Prizes {
  readonly viewType: FireflyReceiveViewType;
}

@registered('FireflyReceiveViewController')
export class FireflyReceiveViewController extends ResultPoster<Received> {
  readonly prefab = `${FIREFLY_ASSETS}/window/firefly_receive_view`;

  /** The prize is already paid, so the window also appears after the run's end. */
  override get canStayOpen(): boolean {
    return true;
  }

  override content(): PosterContent {
    const { viewType, rankReward } = this.result;
    const isWin = viewType === FireflyReceiveViewType.WinView;
    const outcome = isWin ? (rankReward ? 'best' : 'won') : 'lost';
    return {
      labels: textsFor(`firefly_${outcome}`),
      rewards: rewardsOf(this.result),
      isCelebration: isWin,
    };
  }
}

/**
 * The last window after a match. Its button begins the next match. `isFail`: the player got no
 * reward. `isTop`: there is no larger chest to win.
 */
@registered('FireflyEndViewController')
export class FireflyEndViewController extends ResultPoster<{
  readonly isFail: boolean;
  readonly isTop: boolean;
}> {
  readonly prefab = `${FIREFLY_ASSETS}/window/firefly_end_view`;

  override content(): PosterContent {
    const { isFail, isTop } = this.result;
    const won = isTop ? 'firefly_end_top' : 'firefly_end';
    return { labels: textsFor(isFail ? 'firefly_end_empty' : won) };
  }

  override onConfirm(): void {
    const match = FireflyMatchController.instance;
    void match.matchBegin(2);
    // Only the board shows the search, and the player may be in a room.
    if (match.isSearching) tip('tips_firefly02');
  }
}

@registered('FireflyGiftPackViewController')
export class FireflyGiftPackViewController extends EventPackViewController {
  readonly prefab = `${FIREFLY_ASSETS}/window/firefly_gift_pack_view`;
  readonly packType = ActivityType.Firefly;
  readonly event = FireflyController.instance;
}

@registered('FireflyEventAnimViewController')
export class FireflyEventAnimViewController extends EventBannerViewController {
  readonly prefab = `${FIREFLY_ASSETS}/board/firefly_event_anim_view`;
  readonly event = FireflyController.instance;

  /** Shows the banner that announces a swarm. */
  showStarAnimation(): Promise<void> {
    return this.showBanner({ name: 'swarm', sound: AudioPath.FIREFLY_EVENT_SHOW });
  }
}

const textsFor = (key: string) => ({
  message: i18nManager.getLabel(key),
  note: i18nManager.getLabel(`${key}_note`, [catchesForConsolation()]),
});
