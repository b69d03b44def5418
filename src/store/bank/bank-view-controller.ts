import { PopupJudge } from '../../activities/popups/popup-judge';
import { tunables } from '../../config/tunables';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { clock, registered } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import type { pbMsg } from '../../protocol/messages';
import { BaseViewController } from '../../ui';
import { Winnings } from '../../ui/reward/winnings';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { BankController } from './bank-controller';
import { BankTriggerType } from './bank-define';
import type { BankView } from './bank-view';

const DAY_COUNT = 'bank_day_auto_show_count';
/**
 * When the player claims a gift, the window closes. It may open again by itself only within this
 * many seconds.
 */
const RETURN_LIMIT = 3;

/**
 * These occasions come up only a few times for each bank, so they don't count against the daily
 * limit.
 */
const unlimitedTriggers = new Set([BankTriggerType.CAN_BUY, BankTriggerType.LIMIT_FIRST]);

const bank = () => BankController.instance;
const topPage = () => Entry.require(TabBarManager).currentTabViewController?.topViewController;

export const clearDayAutoShowCount = (): void => PlayerPrefs.setInt(DAY_COUNT, 0);

/** The piggy bank's window, and the rules for opening it without a tap. */
@registered('BankViewController')
export class BankViewController extends BaseViewController<BankView> {
  override readonly sounds = [AudioPath.PACK_PIGGY_SPIN_CRASH];
  private lastOpening = 0;
  private autoShowTrigger = BankTriggerType.NONE;
  /**
   * When the window last closed to let a claimed gift fly to its counter, and the page that was on
   * top then. The window may open again soon after, if the player is still on that page.
   */
  private closedForGift: { page: unknown; time: number } = {
    page: null,
    time: Number.NEGATIVE_INFINITY,
  };

  protected override onGameStart(): void {
    EventManager.instance.addListener(EventName.BANK_BUY_SUCC, this.onBankBuySucc, this);
  }

  displayView(triggerType: BankTriggerType): void {
    if (!bank().canShow()) return;
    this.lastOpening = TickManager.timestamp;
    this.showView({ triggerType });
  }

  /** Asks for the window to open at the next pause in the play. */
  tryAutoShowView(trigger: BankTriggerType): void {
    this.autoShowTrigger = trigger;
    PopupJudge.request('BankNewsTask');
  }

  get canOpenAsPopup(): boolean {
    if (!bank().canShow()) return false;
    if (unlimitedTriggers.has(this.autoShowTrigger)) return true;
    // A player who has opened the window a short while ago needs no reminder of a full bank.
    const isSeen = TickManager.timestamp - this.lastOpening < tunables.fullBankPause;
    return !isSeen && PlayerPrefs.getInt(DAY_COUNT, 0) < tunables.fullBankOpeningsADay;
  }

  openAsPopup(): void {
    if (!unlimitedTriggers.has(this.autoShowTrigger)) this.addDayAutoShowCount();
    this.displayView(this.autoShowTrigger);
  }

  addDayAutoShowCount(): void {
    PlayerPrefs.setInt(DAY_COUNT, PlayerPrefs.getInt(DAY_COUNT, 0) + 1);
  }

  /**
   * Whether the window has ever been open, no matter whether it opened by itself or after a tap.
   */
  hadAutoShow(): boolean {
    return bank().userBankData.autoShow;
  }

  /** Records that the window has been open at least once. */
  setAutoShow(): void {
    if (this.hadAutoShow()) return;
    bank().userBankData.autoShow = true;
    PlayerManager.sync();
  }

  /**
   * Whether the window may open again after it has closed to show a claimed gift: the piggy bank
   * must still be on offer, the player must still be on the same page, and not too much time may
   * have passed.
   */
  get canReopenAfterGift(): boolean {
    const { page, time } = this.closedForGift;
    return bank().canShow() && page === topPage() && clock.time - time < RETURN_LIMIT;
  }

  /**
   * Claims a gift. The window closes so that the player sees the gift fly to the status bar, and
   * then opens again.
   */
  takeBankReward(reward: pbMsg.RewardItem): void {
    if (!this.isViewVisible || !bank().takeBankReward(reward)) return;
    this.hideView();
    this.closedForGift = { page: topPage(), time: clock.time };
    const resourceType = FunctionsUtils.rewardTypeToResType(reward.type);
    if (resourceType === undefined) return;
    const change = { resourceType, addValue: reward.amount };
    Entry.require(StatusBarViewController).showResAnimation(change, () =>
      PopupJudge.request('BankReturnTask'),
    );
  }

  /** Shows the bought diamonds. The order may arrive long after the window was closed. */
  private async onBankBuySucc(rewards: readonly pbMsg.RewardItem[]): Promise<void> {
    const won = new Winnings();
    won.hideUntilShown(rewards);
    if (this.view?.isActive()) {
      await this.view.onBankBuy();
      this.hideView();
    }
    await won.show();
  }
}
