import { ActivityType } from '../../activities/activity-type';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { waitUntilUntouched } from '../../core/until';
import { registered, uiSound } from '../../engine';
import { mergeRewardsForDisplay } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';
import { Winnings } from '../../ui/reward/winnings';
import { EventBannerViewController } from '../common/event-banner-view-controller';
import { EventPackViewController } from '../common/event-pack-view-controller';
import {
  EventPosterViewController,
  type PosterContent,
} from '../common/event-poster-view-controller';
import { EventViewController } from '../common/event-view-controller';
import { CandyController } from './candy-controller';
import { CANDY_ASSETS, LAST_ROOM } from './candy-define';
import type { CandyFinishView } from './views/candy-finish-view';
import type { CandyPopRewardView } from './views/candy-pop-reward-view';
import type { CandyView } from './views/candy-view';

/** The window with the map of the race. */
@registered('CandyViewController')
export class CandyViewController extends EventViewController<CandyView> {
  readonly prefab = `${CANDY_ASSETS}/adventure/prefab/candy_view`;
  override readonly sounds = [
    AudioPath.CLOUD_MOVE_IN,
    AudioPath.CLOUD_MOVE_OUT,
    AudioPath.CARD_MOVE,
    AudioPath.FINAL_RECEIVE,
  ];
  readonly event = CandyController.instance;

  override viewWillAppear(): void {
    super.viewWillAppear();
    this.event.hasJoinedActivity.isSet = true;
  }
}

/** The window with a room's two rewards. Its parameter is the number of the room. */
@registered('CandyPopRewardViewController')
export class CandyPopRewardViewController extends EventViewController<CandyPopRewardView> {
  readonly prefab = `${CANDY_ASSETS}/popupreward/prefab/candy_pop_reward_view`;
  readonly event = CandyController.instance;
  /** Whether the player has got the room's big reward since the window last opened. */
  hasBoughtBigReward = false;

  /** Shows the rewards of a room until the player closes the window. */
  async popRewardPanelByRoomId(roomId: number): Promise<void> {
    this.hasBoughtBigReward = false;
    const panel = roomId === LAST_ROOM ? Entry.require(CandyFinishViewController) : this;
    await panel.showUntilClosed(roomId);
  }
}

/** The window of the last room, with the prizes for the four places. */
@registered('CandyFinishViewController')
export class CandyFinishViewController extends EventViewController<CandyFinishView> {
  readonly prefab = `${CANDY_ASSETS}/popupreward/prefab/candy_finish_view`;
  readonly event = CandyController.instance;
}

abstract class CandyPoster extends EventPosterViewController {
  readonly event = CandyController.instance;
}

@registered('CandyMatchRuleViewController')
export class CandyMatchRuleViewController extends CandyPoster {
  readonly prefab = `${CANDY_ASSETS}/posters/candy_match_rule_view`;
  private goToBoard?: () => void;

  /**
   * With `goToBoard`, the button says "go and merge" and calls it. Otherwise the button only closes
   * the rules.
   */
  async showRules(goToBoard?: () => void): Promise<void> {
    this.goToBoard = goToBoard;
    await this.showUntilClosed();
  }

  override content(): PosterContent {
    const key = this.goToBoard ? 'candy_collect' : 'pass_understood';
    return { labels: { ok_label: i18nManager.getLabel(key) } };
  }

  override onConfirm(): void {
    this.goToBoard?.();
  }
}

@registered('CandyEnterPanelViewController')
export class CandyEnterPanelViewController extends CandyPoster {
  readonly prefab = `${CANDY_ASSETS}/posters/candy_enter_panel_view`;

  override viewWillAppear(): void {
    super.viewWillAppear();
    this.event.hasJoinedActivity.isSet = true;
  }

  override onConfirm(): void {
    Entry.require(CandyViewController).showView();
  }
}

@registered('CandyFinalRewardViewController')
export class CandyFinalRewardViewController extends CandyPoster {
  readonly prefab = `${CANDY_ASSETS}/posters/candy_final_reward_view`;
  override readonly sounds = [AudioPath.FINAL_RECEIVE];
  private rewards: readonly pbMsg.RewardItem[] = [];
  private note = '';

  override get canStayOpen(): boolean {
    return this.event.isActivityOnline;
  }

  async popFinalRewardPanel(
    rewards: readonly pbMsg.RewardItem[],
    note = 'candy_final_note',
  ): Promise<void> {
    this.rewards = rewards;
    this.note = note;
    await this.showUntilClosed();
  }

  override viewWillAppear(): void {
    super.viewWillAppear();
    uiSound.play(AudioPath.FINAL_RECEIVE);
  }

  override content(): PosterContent {
    const labels = { note: i18nManager.getLabel(this.note) };
    return { labels, rewards: this.rewards, leadsToChest: true };
  }
}

@registered('CandyOverPanelViewController')
export class CandyOverPanelViewController extends CandyPoster {
  readonly prefab = `${CANDY_ASSETS}/posters/candy_over_panel_view`;

  override get canStayOpen(): boolean {
    return this.event.isActivityOnline && !!this.event.activity?.isOnlineButClose();
  }

  get isSummaryDue(): boolean {
    const { hasJoinedActivity, hasPopActivOver } = this.event;
    return this.canStayOpen && hasJoinedActivity.isSet && !hasPopActivOver.isSet;
  }

  /**
   * Whether the player has prizes that couldn't be claimed because the server was silent. The
   * server sends them by mail.
   */
  private get hasPrizesByMail(): boolean {
    return this.event.earnedRaceRewards.length > 0;
  }

  /**
   * Claims and shows the rewards that the player hasn't claimed in the last race, and then shows
   * the summary of the event.
   */
  async claimAndShowSummary(): Promise<void> {
    this.event.hasPopActivOver.isSet = true;
    const won = new Winnings();
    const gift = this.event.claimFreeReward();
    won.hideUntilShown(gift);
    const prizes = await this.event.tryWindUpOnOver();
    won.hideUntilShown(prizes);
    const rewards = mergeRewardsForDisplay([...gift, ...prizes]);
    // The player has continued to play in the meantime, so the window waits until no finger is on
    // the screen.
    await waitUntilUntouched();
    if (rewards.length > 0) {
      const panel = Entry.require(CandyFinalRewardViewController);
      await panel.popFinalRewardPanel(
        rewards,
        this.hasPrizesByMail ? 'candy_over_mail' : undefined,
      );
      await won.show();
    }
    // The next run may have begun before the player opened the chest. Then the summary is out of
    // date.
    if (this.canStayOpen) await this.showUntilClosed();
  }

  override content(): PosterContent {
    const places = this.event.candyData.record.rankidList;
    const counts = [places.length, places.filter((place) => place === 1).length];
    const message = i18nManager.getLabel(counts[1] ? 'candy_over_won' : 'candy_over_none', counts);
    const note = i18nManager.getLabel(this.hasPrizesByMail ? 'candy_over_mail' : 'candy_over_note');
    return { labels: { message, note }, isCelebration: places.includes(1) };
  }
}

@registered('CandyGiftPackViewController')
export class CandyGiftPackViewController extends EventPackViewController {
  readonly prefab = `${CANDY_ASSETS}/posters/candy_gift_pack_view`;
  readonly packType = ActivityType.Candy;
  readonly event = CandyController.instance;
}

/**
 * Tells the player that the candy store is full. It is a banner, so that it interrupts no merge.
 */
@registered('CandyContainerFullViewController')
export class CandyContainerFullViewController extends EventBannerViewController {
  readonly prefab = `${CANDY_ASSETS}/entrance/candy_container_full_view`;
  readonly event = CandyController.instance;

  announceFullStore(): void {
    void this.showBanner({ name: 'full', sound: AudioPath.SFX_TISHI });
  }
}
