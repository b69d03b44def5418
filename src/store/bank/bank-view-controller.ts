import { popupHooks } from '../../activities/popups/ports';
import { isInBoard, isInRoom, isScreenFree } from '../../activities/popups/screen-state';
import { ViewAutoPopupFlow } from '../../activities/popups/view-auto-popup-flow';
import { tunables } from '../../config/tunables';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import type { pbMsg } from '../../protocol/messages';
import { BaseViewController } from '../../ui';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { BankController } from './bank-controller';
import { BankTriggerType } from './bank-define';
import type { BankView } from './bank-view';

const DAY_COUNT = 'bank_day_auto_show_count';

/** News that comes once for each bank, and so doesn't count against the day's limit. */
const uncounted = new Set([BankTriggerType.CAN_BUY, BankTriggerType.LIMIT_FIRST]);

const bank = () => BankController.instance;

export const clearDayAutoShowCount = (): void => PlayerPrefs.setInt(DAY_COUNT, 0);

/** The piggy bank's window, and when it may open by itself. */
@registered('BankViewController')
export class BankViewController extends BaseViewController<BankView> {
  private lastOpening = 0;

  protected override onGameStart(): void {
    EventManager.instance.addListener(EventName.BANK_BUY_SUCC, this.onBankBuySucc, this);
  }

  displayView(triggerType: BankTriggerType): void {
    if (!bank().canShow()) return;
    this.lastOpening = TickManager.timestamp;
    this.showView({ triggerType });
  }

  /** Now or not at all. */
  tryAutoShowView(trigger: BankTriggerType): void {
    if (!bank().canShow() || this.isViewVisible || !isScreenFree()) return;
    if (!(isInBoard() || isInRoom()) || popupHooks.cantPopup.some()) return;
    // That the bank is still full is no news to whoever has just seen it, at the start for one.
    const isSeen = TickManager.secondsSince(this.lastOpening) < tunables.fullBankPause;
    if (trigger === BankTriggerType.LIMIT && isSeen) return;
    if (!uncounted.has(trigger)) {
      if (PlayerPrefs.getInt(DAY_COUNT, 0) >= tunables.fullBankOpeningsADay) return;
      if (!ViewAutoPopupFlow.instance.takeMoment()) return;
      this.addDayAutoShowCount();
    }
    this.displayView(trigger);
  }

  addDayAutoShowCount(): void {
    PlayerPrefs.setInt(DAY_COUNT, PlayerPrefs.getInt(DAY_COUNT, 0) + 1);
  }

  hadAutoShow(): boolean {
    return bank().userBankData.autoShow;
  }

  setAutoShow(): void {
    if (this.hadAutoShow()) return;
    bank().userBankData.autoShow = true;
    PlayerManager.sync();
  }

  /** The window makes way for the flight to the status bar, and comes back after it. */
  takeBankReward(reward: pbMsg.RewardItem): void {
    if (!this.isViewVisible || !bank().takeBankReward(reward)) return;
    this.hideView();
    const resourceType = FunctionsUtils.rewardTypeToResType(reward.type);
    if (resourceType === undefined) return;
    const change = { resourceType, addValue: reward.amount };
    Entry.require(StatusBarViewController).showResAnimation(change, () => {
      if (isScreenFree()) this.displayView(BankTriggerType.AFTER_REWARD);
    });
  }

  /** An order can also arrive long after its window has closed. */
  private async onBankBuySucc(rewards: readonly pbMsg.RewardItem[]): Promise<void> {
    if (this.view?.isActive()) {
      await this.view.onBankBuy();
      this.hideView();
    }
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
  }
}
