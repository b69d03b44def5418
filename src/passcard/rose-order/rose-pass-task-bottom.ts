import { EventName } from '../../core/event-name';
import { Atlas, fade, Sprite } from '../../engine';
import { TaskBottom } from '../../tasks/order-cards/task-bottom';
import { TaskEvent } from '../../tasks/task-interface';
import { PLButton } from '../../ui';
import { RoseOrderController } from './rose-order-controller';

/**
 * The card of the rose order. It looks like a flower shop and has a button that replaces the order.
 */
export class RosePassTaskBottom extends TaskBottom {
  /** Always leaves room below the rewards, for the replace button or the delivery button. */
  protected override readonly rewardHeight = { waiting: 52, ready: 52 };
  private readonly florist = this.needs({
    refresh_btn: PLButton,
    wall: Sprite,
    awning: Sprite,
    board: Atlas,
    normal_bg: Sprite,
  });

  protected override onInit(): void {
    super.onInit();
    this.florist.refresh_btn.onTouchEnd = () => {
      if (!this.isLeaving) void RoseOrderController.instance.onRosePassTaskAdBtnClick();
    };
    this.addEventListener(TaskEvent.RosePassAdRefresh, this.updateRefreshButton);
    this.addEventListener(EventName.AD_STATUS_CHANGE, this.updateRefreshButton);
  }

  override updateView(animated: boolean): void {
    super.updateView(animated);
    this.updateRefreshButton();
  }

  protected override updateBottomBg(isReady: boolean): void {
    const { wall, awning, board, normal_bg } = this.florist;
    super.updateBottomBg(isReady);
    this.updateRefreshButton();
    if (isReady) return;
    wall.frame = normal_bg.frame;
    awning.frame = board.frame('order/awning-rose');
  }

  private updateRefreshButton(): void {
    const canSwap = RoseOrderController.instance.canShowRosePassAd();
    fade(this.florist.refresh_btn.node, canSwap && !this.isReady);
  }
}
