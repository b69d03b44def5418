import { PopupJudge } from '../../activities/popups/popup-judge';
import { durationWords } from '../../board/view/duration-words';
import { AudioPath } from '../../core/audio-path';
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, registered, uiSound } from '../../engine';
import { TaskRewards } from '../../tasks/order-cards/task-rewards';
import { TaskSlots } from '../../tasks/order-cards/task-slots';
import { TaskState } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { BaseView, PLButton } from '../../ui';
import { CardOrderController } from './card-order-controller';
import type { MainCardTask, MatchCardTask } from './card-tasks';

/** Asks whether to replace an order by watching a video. */
@registered('CardTaskRefreshView')
export class CardTaskRefreshView extends BaseView<MainCardTask> {
  private readonly parts = this.needs({ refresh_btn: PLButton, cancel_btn: PLButton });

  override viewPrefabDirectory(): string {
    return 'remote/-card/taskrefresh';
  }

  protected override onInit(): void {
    this.parts.cancel_btn.onTouchEnd = () => this.close();
    this.parts.refresh_btn.onTouchEnd = () => {
      void CardOrderController.instance.replaceOrderByVideo(this.param);
      this.close();
    };
  }
}

const REWARD_HEIGHT = 145;

/** Asks whether to keep or give up an order whose time has run out. */
@registered('CardTaskKeepView')
export class CardTaskKeepView extends BaseView<MatchCardTask> {
  private readonly parts = this.needs({
    keep_btn: PLButton,
    cancel_btn: PLButton,
    price: Label,
    message: Label,
    slots: Node,
    rewards: Node,
  });
  private readonly slots = this.addChildView(new TaskSlots());
  private readonly rewards = this.addChildView(new TaskRewards());

  override viewPrefabDirectory(): string {
    return 'remote/-card/taskkeep';
  }

  protected override onInit(): void {
    const orders = CardOrderController.instance;
    this.slots.bindNode(this.parts.slots);
    this.rewards.bindNode(this.parts.rewards);
    this.parts.keep_btn.onTouchEnd = () => {
      if (orders.payToKeepOrder(this.param)) uiSound.play(AudioPath.SFX_EXTRATIME);
      // The window stays open only if the player had too few diamonds. If the season has ended, the
      // order is gone, and the window closes.
      if (!orders.undecidedOverdueOrders.includes(this.param)) this.close();
    };
    this.parts.cancel_btn.onTouchEnd = () => {
      if (orders.undecidedOverdueOrders.includes(this.param)) {
        orders.replaceOverdueOrder(this.param);
      }
      this.close();
    };
    this.eachSecond(() => this.viewController.isViewVisible && this.updateTermsOrClose());
  }

  protected override onOpen(task: MatchCardTask): void {
    this.slots.setItems(task.taskItems);
    for (const slot of this.slots.shown) slot.updateView(false);
    this.parts.price.string = String(task.keepConsume);
    this.updateTermsOrClose();
    uiSound.play(AudioPath.SFX_DINGDONG);
  }

  /**
   * Called each second, because the order's time and rewards can change: the season's end shortens
   * the time and then removes the order, and a reward disappears when its event ends.
   */
  private updateTermsOrClose(): void {
    const { param: task, parts } = this;
    if (task.taskState !== TaskState.DoTasking) {
      this.close();
      return;
    }
    const { instance: tasks } = TaskManager;
    const paid = tasks.payableRewardsOf(task, task.boardType);
    this.rewards.setRewards(
      paid.filter(({ type }) => !tasks.isRewardHide(type)),
      task.boardType,
    );
    this.rewards.fitHeight(REWARD_HEIGHT);
    const minutes = Math.ceil(CardOrderController.instance.secondsIfKeptNow(task) / 60);
    const time = durationWords(minutes * 60);
    parts.message.string = i18nManager.getLabel('card_keep_question', [time]);
  }

  /**
   * Requests the pop-up for expired orders again, because the time of another order may have run
   * out, too.
   */
  protected override onClose(): void {
    PopupJudge.request('MatchCardTaskCheckTimeoutTask');
  }
}
