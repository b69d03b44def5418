/*
 * Draws the strip cards for both kinds of card order. The shared base sets the awning and calls
 * updateFooter after each update of the view or background, and each subclass fills the footer in
 * its own way. A main order shows a button that opens the replacement window; a season order shows
 * a countdown that requests the pop-up for expired orders when it reaches zero.
 */
import { PopupJudge } from '../../activities/popups/popup-judge';
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { Atlas, fade, Node, Sprite } from '../../engine';
import { TaskBottom } from '../../tasks/order-cards/task-bottom';
import { TaskCountdown } from '../../tasks/order-cards/task-countdown';
import { TaskEvent } from '../../tasks/task-interface';
import { PLButton } from '../../ui';
import { CardOrderController } from './card-order-controller';
import type { MainCardTask, MatchCardTask } from './card-tasks';
import { CardTaskRefreshViewController } from './order-windows';

/**
 * The card of a card order in the strip. Each kind has its own awning, and a button or a countdown
 * below the rewards.
 */
abstract class CardTaskBottom<T extends MainCardTask | MatchCardTask> extends TaskBottom<T> {
  protected override readonly rewardHeight = { waiting: 52, ready: 52 };
  protected abstract readonly awningFrame: string;
  private readonly shop = this.needs({ awning: Sprite, board: Atlas });

  /**
   * Runs again on each update and from event listeners, so it must give the same result when
   * repeated.
   */
  protected abstract updateFooter(): void;

  override updateView(animated: boolean): void {
    super.updateView(animated);
    this.updateFooter();
  }

  protected override updateBottomBg(isReady: boolean): void {
    super.updateBottomBg(isReady);
    // The kind's own awning is set only while the order still lacks items.
    if (!isReady) this.shop.awning.frame = this.shop.board.frame(this.awningFrame);
    this.updateFooter();
  }
}

/** An order of the main album. It has a button that replaces the order. */
export class MainCardTaskBottom extends CardTaskBottom<MainCardTask> {
  protected readonly awningFrame = 'order/awning-sky';
  private readonly foot = this.needs({ btn_refresh: PLButton });

  protected override onInit(): void {
    super.onInit();
    this.foot.btn_refresh.onTouchEnd = () => {
      // A card that is already leaving the strip must not open a window for its order.
      if (!this.isLeaving) Entry.require(CardTaskRefreshViewController).showView(this.task);
    };
    // Replacing one order starts a pause that applies to all main orders, so the other cards must
    // update their buttons as well.
    this.addEventListener(TaskEvent.MainCardTaskAdRefresh, this.updateFooter);
    this.addEventListener(EventName.AD_STATUS_CHANGE, this.updateFooter);
  }

  protected updateFooter(): void {
    const canSwap = CardOrderController.instance.canShowMainCardAd(this.task);
    // An order with all items can be delivered, and replaceOrderByVideo would refuse it, so the
    // button is hidden even if a video is ready.
    fade(this.foot.btn_refresh.node, canSwap && !this.isReady);
  }
}

/** An order of the season. It shows the time that is left. */
export class MatchCardTaskBottom extends CardTaskBottom<MatchCardTask> {
  protected readonly awningFrame = 'order/awning-grape';
  private readonly foot = this.needs({ clock: Node });
  private readonly countdown = this.addChildView(
    new TaskCountdown(this, {
      onTick(left) {
        // The request names no order. The pop-up itself looks for undecided orders on the current
        // board.
        if (left === 0) PopupJudge.request('MatchCardTaskCheckTimeoutTask');
      },
    }),
  );

  protected override onInit(): void {
    super.onInit();
    this.countdown.bindNode(this.foot.clock);
  }

  protected updateFooter(): void {
    // A ready order can still be delivered after its time has run out, so it needs no countdown.
    this.countdown.showUnlessReady(this.isReady);
  }
}
