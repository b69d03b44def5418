import { ActivityType } from '../../activities/activity-type';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { tunables } from '../../config/tunables';
import { Entry } from '../../core/entry';
import { GamePreferenceKey } from '../../core/game-const';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerHooks, playerPorts } from '../../player/ports';
import { Winnings } from '../../ui/reward/winnings';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { EventPackViewController } from '../common/event-pack-view-controller';
import {
  EventPosterViewController,
  type PosterContent,
} from '../common/event-poster-view-controller';
import { EventViewController } from '../common/event-view-controller';
import { MidAutumnController } from './mid-autumn-controller';
import type { Settlement } from './moon-line';
import type { MidAutumnActivityView } from './views/mid-autumn-activity-view';

export const MID_AUTUMN_ASSETS = 'remote/-activity/-midAutumn';

/**
 * Opens the window with the mini board: after a tap, or by itself to remind the player that many
 * moons are waiting.
 */
@registered('MidAutumnActivityViewController')
export class MidAutumnActivityViewController extends EventViewController<MidAutumnActivityView> {
  readonly prefab = `${MID_AUTUMN_ASSETS}/activity/mid_autumn_activity_view`;
  readonly event = MidAutumnController.instance;

  /** Whether so many items are waiting that the window opens by itself as a reminder. */
  get isReminderDue(): boolean {
    const { count } = this.event.userMiniBoardData.unclaimedData;
    return count > 0 && count % tunables.moonItemsForReminder === 0;
  }

  /** Opens the window without a tap, and reports that. The caller checks whether it is due. */
  autoShowView(): void {
    this.showView();
    playerPorts.report('miniboard_open', { trigger_type: 1 });
  }

  override viewWillAppear(): void {
    super.viewWillAppear();
    this.event.participatedActivity();
    playerPorts.report('miniboard_open', { trigger_type: 0 });
  }

  override viewWillDisappear(): void {
    this.loadedView?.newLevel.fadeOut();
  }
}

/** Leads from any window of the event to the main board, where moons are earned. */
export function goToBoard(): void {
  Entry.require(MidAutumnActivityViewController).hideView();
  Entry.require(TabBarManager).jumpToMainBoard();
}

/** The event's welcome window, which explains the rules. */
@registered('MidAutumnActivityOpenViewController')
export class MidAutumnActivityOpenViewController extends EventPosterViewController {
  readonly prefab = `${MID_AUTUMN_ASSETS}/window/mid_autumn_activity_open_view`;
  readonly event = MidAutumnController.instance;

  override viewWillAppear(): void {
    super.viewWillAppear();
    this.event.participatedActivity();
  }

  override onConfirm(): void {
    goToBoard();
  }
}

/** Shows the result of a run after its end. A chest with the rewards opens afterwards. */
@registered('MidAutumnEndViewController')
export class MidAutumnEndViewController extends EventPosterViewController {
  readonly prefab = `${MID_AUTUMN_ASSETS}/window/mid_autumn_end_view`;
  readonly event = MidAutumnController.instance;
  /** The result of the last run, until the player has seen it. */
  private settlement: Settlement | null = null;
  private readonly won = new Winnings();

  get hasResultToShow(): boolean {
    return this.settlement !== null;
  }

  announceResult(settlement: Settlement): void {
    this.settlement = settlement;
    this.won.hideUntilShown(settlement.rewards);
    PopupJudge.request('MidAutumnEndViewTask');
  }

  override get canStayOpen(): boolean {
    return true;
  }

  override content(): PosterContent {
    const { completions = 0, rewards = [] }: Partial<Settlement> = this.settlement ?? {};
    const message = completions > 0 ? 'mid_autumn_end_cakes' : 'mid_autumn_end_no_cakes';
    const labels = { message: i18nManager.getLabel(message, [completions]) };
    const leadsToChest = rewards.length > 0;
    return { labels, rewards, leadsToChest, isCelebration: completions > 0 };
  }

  override viewDidDisappear(): void {
    this.settlement = null;
    void this.won.show();
  }
}

const { ActivityPackageShowCountKey: POPUPS_LEFT } = GamePreferenceKey;

/**
 * The fewest seconds of play between two pop-ups with the gift packs. The first pop-up of a day
 * opens after 9 minutes at the earliest, the second one after 18, and so on. These minutes are
 * counted from 0 again when the game restarts.
 */
export const PACK_POPUP_INTERVAL = 540;

@registered('MidAtumPackageViewController')
export class MidAtumPackageViewController extends EventPackViewController {
  readonly prefab = `${MID_AUTUMN_ASSETS}/window/mid_atum_package_view`;
  readonly packType = ActivityType.Thanksgiving;
  readonly event = MidAutumnController.instance;
  /** Seconds that the player had already been online when this day began. */
  private playedBefore = 0;

  get isPackPopupDue(): boolean {
    const { popupsLeftToday: left } = this;
    const shown = tunables.moonPackOffersADay - left;
    const played = TickManager.onlineTime - this.playedBefore;
    return this.isShowActivityBtn() && left > 0 && played >= (shown + 1) * PACK_POPUP_INTERVAL;
  }

  countPopup(): void {
    PlayerPrefs.setInt(POPUPS_LEFT, this.popupsLeftToday - 1);
  }

  protected override onInit(): void {
    super.onInit();
    this.scope.add(playerHooks.dayBeganOnDevice, () => {
      this.playedBefore = TickManager.onlineTime;
    });
  }

  private get popupsLeftToday(): number {
    return PlayerPrefs.getInt(POPUPS_LEFT, tunables.moonPackOffersADay);
  }
}
