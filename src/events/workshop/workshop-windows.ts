import { ActivityType } from '../../activities/activity-type';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { passOf } from '../../passcard/model/pass-card-controller';
import { passWindowOf } from '../../passcard/window/pass-card-view-controller';
import { RewardViewController } from '../../ui/reward/reward-view-controller';
import { Winnings } from '../../ui/reward/winnings';
import { EventBannerViewController } from '../common/event-banner-view-controller';
import { EventPackViewController } from '../common/event-pack-view-controller';
import { PassRulesViewController } from '../common/event-poster-view-controller';
import { EventViewController } from '../common/event-view-controller';
import type { WorkshopSettleView } from './views/workshop-settle-view';
import type { WorkshopTaskOpenTipView } from './views/workshop-task-open-tip-view';
import { WorkshopController } from './workshop-controller';

/** Explains the rules. A player who has seen them has joined the event. */
@registered('WorkShopActivityOpenViewController')
export class WorkShopActivityOpenViewController extends PassRulesViewController {
  readonly prefab = 'remote/-workshop/window/work_shop_activity_open_view';
  readonly event = WorkshopController.instance;

  override viewWillAppear(): void {
    super.viewWillAppear();
    this.event.participate();
  }
}

@registered('WorkshopGiftPackViewController')
export class WorkshopGiftPackViewController extends EventPackViewController {
  readonly prefab = 'remote/-workshop/window/workshop_gift_pack_view';
  readonly packType = ActivityType.Workshop;
  readonly event = WorkshopController.instance;
}

@registered('WorkshopTaskOpenTipViewController')
export class WorkshopTaskOpenTipViewController extends EventViewController<WorkshopTaskOpenTipView> {
  readonly prefab = 'remote/-workshop/window/workshop_task_open_tip_view';
  readonly event = WorkshopController.instance;

  override get canStayOpen(): boolean {
    return this.event.canOpenShiftEarly;
  }
}

@registered('WorkshopTipsViewController')
export class WorkshopTipsViewController extends EventBannerViewController {
  readonly prefab = 'remote/-workshop/board/workshop_tips_view';
  readonly event = WorkshopController.instance;

  announceNewShift(): void {
    void this.showBanner({ name: 'opening', sound: AudioPath.WORKSHOP_BELL });
  }

  announceOrderPoints(points: number): void {
    const labels = {
      'words/order_count': String(this.event.workshopData.record.taskCompleteTimes),
      'words/reward_count': `+${points}`,
    };
    void this.showBanner({ name: 'tips', labels });
  }
}

/**
 * Shows the result of a shift. Closing the window pays the rewards, however it is closed. If the
 * app is killed before, the window comes back, because the result is still in the record.
 */
@registered('WorkshopSettleViewController')
export class WorkshopSettleViewController extends EventViewController<WorkshopSettleView> {
  readonly prefab = 'remote/-workshop/window/workshop_settle_view';
  readonly event = WorkshopController.instance;
  override readonly sounds = [AudioPath.WORKSHOP_LAUGH, AudioPath.PB_GET_BLINK];
  private readonly paid = new Winnings();

  override get canStayOpen(): boolean {
    return this.event.workshopData.needSettle();
  }

  override viewWillDisappear(): void {
    this.paid.hideUntilShown(this.event.settleShift());
  }

  override viewDidDisappear(): void {
    void this.paid.show().then(tryAutoShowPassCard);
  }
}

/**
 * Opens the pass if it has unclaimed rewards. The rewards for levels that were reached during the
 * shift had to wait until now.
 */
function tryAutoShowPassCard(): void {
  // If the event closes while the chest with the reward for sharing is visible, this window closes
  // below the chest. The pass must not open then, because it would cover the chest.
  if (Entry.require(RewardViewController).isViewVisible) return;
  if (passOf('workshop').isHasUnGeted()) passWindowOf('workshop').showView(true);
}
