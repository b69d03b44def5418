import { ActivityType } from '../../activities/activity-type';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { registered } from '../../engine';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerHooks } from '../../player/ports';
import { mergeRewardsForDisplay } from '../../player/reward-tables';
import { RedDotManager, RedDotType } from '../../ui/red-dot-manager';
import { Winnings } from '../../ui/reward/winnings';
import { EventPackViewController } from '../common/event-pack-view-controller';
import {
  EventPosterViewController,
  type PosterContent,
} from '../common/event-poster-view-controller';
import { EventViewController } from '../common/event-view-controller';
import { HalloweenController, type Outcome, rewardsOf } from './halloween-controller';
import { HALLOWEEN_ASSETS, PinataTrigger } from './halloween-define';
import type { HalloweenActivityView } from './views/halloween-activity-view';

/** Opens the pinata screen, also without a tap when there is something new to see there. */
@registered('HalloweenActivityViewController')
export class HalloweenActivityViewController extends EventViewController<HalloweenActivityView> {
  readonly prefab = `${HALLOWEEN_ASSETS}/pinata/halloween_activity_view`;
  readonly event = HalloweenController.instance;
  override readonly sounds = [
    AudioPath.PUMPKIN_DROP,
    AudioPath.HIT_PUMPKIN,
    AudioPath.HALLOWEEN_EXPLODE,
  ];
  /**
   * Key of the contest whose broken pinata the player has already seen, so that the screen doesn't
   * open by itself for the same pinata again.
   */
  private seenBroken = '';
  /** Key of the contest whose pinata was already broken when the screen opened. */
  private brokenBefore = '';
  /** The screen may open by itself if the player has at least this many hammers. */
  private hammersWorthVisit = Number.POSITIVE_INFINITY;

  open(reportedTrigger = PinataTrigger.Tap): void {
    this.showView(undefined, (_, isShown) => {
      if (isShown) this.event.reportBIOpenActivity(reportedTrigger);
    });
  }

  /**
   * Whether the screen should open by itself: the pinata has broken, a group was found, or the
   * player has enough hammers.
   */
  get shouldOpenByItself(): boolean {
    const { event } = this;
    const isNewlyBroken = event.hasReward() && this.seenBroken !== event.contestKey;
    const hasHammers = event.getResourceCount() >= this.hammersWorthVisit;
    return event.isActivityOpen && (isNewlyBroken || event.checkMatchSuccess() || hasHammers);
  }

  requestPopupForHammers(): void {
    this.hammersWorthVisit = this.event.getResourceCount();
    PopupJudge.request('HalloweenPinataTask');
  }

  override viewWillAppear(): void {
    super.viewWillAppear();
    this.brokenBefore = this.event.hasReward() ? this.event.contestKey : '';
  }

  override viewWillDisappear(): void {
    const { event } = this;
    this.hammersWorthVisit = Number.POSITIVE_INFINITY;
    const isOldNews = this.brokenBefore === event.contestKey;
    if (this.view?.hasShownFinalHit || isOldNews) this.seenBroken = event.contestKey;
    if (event.checkMatchSuccess()) event.markGroupSeen();
  }

  /**
   * If the pinata broke while the screen was open, but the player left before the rivals' last hits
   * were shown, the screen opens again.
   */
  override viewDidDisappear(): void {
    if (this.shouldOpenByItself) PopupJudge.request('HalloweenPinataTask');
  }
}

@registered('HalloweenRuleViewController')
export class HalloweenRuleViewController extends EventPosterViewController {
  readonly prefab = `${HALLOWEEN_ASSETS}/posters/halloween_rule_view`;
  readonly event = HalloweenController.instance;
}

@registered('HalloweenStartViewController')
export class HalloweenStartViewController extends EventPosterViewController {
  readonly prefab = `${HALLOWEEN_ASSETS}/posters/halloween_start_view`;
  readonly event = HalloweenController.instance;

  override viewWillAppear(): void {
    super.viewWillAppear();
    this.event.markShown('startViewOpen');
  }

  override onConfirm(): void {
    if (this.event.isActivityOpen) Entry.require(HalloweenActivityViewController).open();
  }
}

@registered('HalloweenEndViewController')
export class HalloweenEndViewController extends EventPosterViewController {
  readonly prefab = `${HALLOWEEN_ASSETS}/posters/halloween_end_view`;
  readonly event = HalloweenController.instance;

  override get canStayOpen(): boolean {
    return this.event.isActivityOnline;
  }

  override viewWillAppear(): void {
    super.viewWillAppear();
    this.event.markShown('endViewOpen');
  }

  override content(): PosterContent {
    // The last contest isn't counted, because the record doesn't say whether its pinata has broken.
    const shared = this.event.halloweenData.joinCnt;
    const hammers = this.event.getResourceCount();
    const labels = {
      message: i18nManager.getLabel(shared ? 'halloween_end_some' : 'halloween_end_none', [shared]),
      note: i18nManager.getLabel(hammers ? 'halloween_end_hammers' : 'halloween_end_note', [
        hammers,
      ]),
    };
    return { labels, isCelebration: shared > 0 };
  }
}

/** Shows what the player has won with a broken pinata. */
@registered('HalloweenRewardViewController')
export class HalloweenRewardViewController extends EventPosterViewController {
  readonly prefab = `${HALLOWEEN_ASSETS}/posters/halloween_reward_view`;
  readonly event = HalloweenController.instance;
  private outcome: Outcome | null = null;
  private readonly won = new Winnings();

  override get canStayOpen(): boolean {
    return true;
  }

  /**
   * Resolves when the window is open. If the window can't be loaded, the rewards are shown without
   * it.
   */
  async openRewardWindow(outcome: Outcome): Promise<void> {
    this.outcome = outcome;
    this.won.hideUntilShown(mergeRewardsForDisplay(rewardsOf(outcome)));
    const isShown = await new Promise<boolean>((resolve) => {
      this.showView(undefined, (_, ok) => resolve(ok));
    });
    if (!isShown) void this.won.show();
  }

  override viewDidDisappear(): void {
    this.won.flyRewards();
  }

  override content(): PosterContent {
    if (!this.outcome) return {};
    const { rank, hitCount, isBreaker } = this.outcome;
    const note = isBreaker ? 'breaker' : hitCount > 0 ? 'hits' : 'none';
    return {
      labels: {
        message: i18nManager.getLabel('halloween_reward_place', [rank]),
        note: i18nManager.getLabel(`halloween_reward_${note}`, [hitCount]),
      },
      rewards: mergeRewardsForDisplay(rewardsOf(this.outcome)),
      isCelebration: true,
    };
  }
}

@registered('HalloweenGiftpackViewController')
export class HalloweenGiftpackViewController extends EventPackViewController {
  readonly prefab = `${HALLOWEEN_ASSETS}/posters/halloween_giftpack_view`;
  readonly packType = ActivityType.Halloween;
  readonly event = HalloweenController.instance;
  readonly halloweenGiftpackViewOepn = 'halloween_giftpack_view_open';

  isFirstOpenViewToday(): boolean {
    return !PlayerPrefs.getBool(this.halloweenGiftpackViewOepn, false);
  }

  override viewWillAppear(): void {
    super.viewWillAppear();
    this.setRedDotSeen(true);
  }

  protected override onInit(): void {
    super.onInit();
    this.scope.add(playerHooks.dayBeganOnDevice, () => this.setRedDotSeen(false));
  }

  private setRedDotSeen(isSeen: boolean): void {
    PlayerPrefs.setBool(this.halloweenGiftpackViewOepn, isSeen);
    RedDotManager.sendRedDotRefresh([RedDotType.HalloweenGiftPack]);
  }
}
