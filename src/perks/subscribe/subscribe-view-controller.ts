import { PopupJudge } from '../../activities/popups/popup-judge';
import { tunables } from '../../config/tunables';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { GamePreferenceKey } from '../../core/game-const';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { PlatformManager } from '../../platform/platform-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { RedDotManager, RedDotType } from '../../ui';
import { isPerkLevelReached } from '../buttons';
import { NoticesViewController, SubscribeIdType, subscribeData } from './notices-view-controller';

const { RequestSubscribeKey: DECLINED_TODAY, subscribePopCount: OFFERS_LEFT } = GamePreferenceKey;
const { powerRemind, boxRemind, activityOpenNotice, activityCloseNotice } = SubscribeIdType;

/**
 * Window for WeChat's notices. Players open it in the drawer, and get it as an offer when a notice
 * would help them.
 */
@registered('SubscribeViewController')
export class SubscribeViewController extends NoticesViewController {
  readonly kinds = [powerRemind, boxRemind, activityOpenNotice, activityCloseNotice];
  /** The kinds of notices that would help the player at this moment. */
  private offeredKinds: readonly SubscribeIdType[] = [];

  override onGameStart(): void {
    EventManager.instance.addListener(EventName.REJECT_SUBSCRIBE, this.stopOffersForToday, this);
  }

  /**
   * Opens the window. With `kindsToOffer`, the window offers these notices, and opens only if
   * `canOffer` allows it.
   */
  tryShowView(kindsToOffer?: readonly SubscribeIdType[]): void {
    if (!PlatformManager.instance.platform.enableSubscribe()) return;
    if (!kindsToOffer) {
      this.showView();
      return;
    }
    this.offeredKinds = kindsToOffer;
    PopupJudge.request('SubscribeViewTask');
  }

  protected override markRewardTaken(): void {
    super.markRewardTaken();
    refreshRedDot();
  }

  protected onAllAccepted(): void {
    refreshRedDot();
  }

  showAndCountOffer(): void {
    PlayerPrefs.setInt(OFFERS_LEFT, offersLeft() - 1);
    this.preferredKinds = this.offeredKinds;
    this.showView();
  }

  /**
   * Whether the window can be offered now. Kinds of notices that the player has refused before
   * aren't offered.
   */
  get canOffer(): boolean {
    const { alwaysCancelSubscribeIds: declined } = subscribeData();
    return (
      isPerkLevelReached() &&
      !PlayerPrefs.getBool(DECLINED_TODAY, false) &&
      offersLeft() > 0 &&
      this.getRemainKeys().some(
        (kind) => this.offeredKinds.includes(kind) && !declined.includes(kind),
      )
    );
  }

  private stopOffersForToday(): void {
    PlayerPrefs.setBool(DECLINED_TODAY, true);
    tip('subscribe_switched_off');
  }
}

/**
 * Returns how often the window for notices can still be offered today. The preference is set when a
 * new day begins. A new device doesn't have it yet, so the full daily number applies.
 */
const offersLeft = (): number => PlayerPrefs.getInt(OFFERS_LEFT, tunables.subscriptionOffersADay);

const refreshRedDot = (): void => RedDotManager.sendRedDotRefresh([RedDotType.SubscribeReward]);
