/*
 * Plays the result of a shift as one chain of steps and can jump to its end at any moment. Opening
 * the window stores the final numbers in `result`, and both the animation and the jump read them
 * from there, so they end on the same values. The stage marks are built once in `onInit`, before
 * the animation drives them. The share button pays its reward separately and leaves the animation
 * alone.
 */
import { StagerewardModel } from '../../../config/models';
import { AudioPath } from '../../../core/audio-path';
import { ShareType } from '../../../core/game-enum';
import { i18nManager } from '../../../core/i18n-manager';
import {
  fade,
  Label,
  Node,
  Prefab,
  ProgressBar,
  registered,
  Sprite,
  tween,
  uiSound,
} from '../../../engine';
import { sharePictureUrl } from '../../../platform/build-settings';
import { PlatformManager } from '../../../platform/platform-manager';
import { FunctionsUtils } from '../../../player/functions-utils';
import { TaskRewardType } from '../../../tasks/task-interface';
import { PLButton } from '../../../ui';
import { throwConfetti, turnLightTween } from '../../../ui/reward/celebration';
import { setRewardPicture } from '../../../ui/reward/reward-manager';
import { EventView } from '../../common/event-view';
import { fractionalStageCount } from '../stages';
import type { WorkshopSettleViewController } from '../workshop-windows';
import { WorkshopSettleProgressNode } from './workshop-settle-progress-node';

/**
 * Seconds in which a part appears (POP), the bells are counted (COUNT), and the bar fills by one
 * stage (STAGE).
 */
const POP = 0.4;
const COUNT = 1;
const STAGE = 0.5;

/** Shows the result of a shift, part by part. A tap skips to the end. */
@registered('WorkshopSettleView')
export class WorkshopSettleView extends EventView {
  /**
   * `declare` only narrows the type and creates no field, so it cannot overwrite a value that the
   * base class has set.
   */
  declare viewController: WorkshopSettleViewController;
  private readonly containers = this.needs({
    orders: Node,
    rewards: Node,
    stages: Node,
    buttons: Node,
  });
  private readonly parts = this.needs({
    task_complete_count: Label,
    star_count: Label,
    bell_count: Label,
    confetti: Node,
    progress_bg: ProgressBar,
    progress_node: Prefab,
    share_reward_container: Node,
    share_reward_icon: Sprite,
    share_reward_count: Label,
    click_btn: PLButton,
    share_btn: PLButton,
    ensure_btn: PLButton,
  });
  /**
   * In the order of the stage table, so the mark at index 0 stands for the first stage.
   */
  private marks: WorkshopSettleProgressNode[] = [];
  private result = { orders: 0, bells: 0, stages: 0 };

  protected override onInit(): void {
    super.onInit();
    const { click_btn, share_btn, ensure_btn, progress_bg, progress_node } = this.parts;
    click_btn.onTouchEnd = () => this.finishAnimation();
    share_btn.onTouchEnd = () => this.shareForReward();
    ensure_btn.onTouchEnd = () => this.close();
    for (const item of this.containers.rewards.children) {
      turnLightTween(item.child('guang')).start();
    }
    const bar = progress_bg.node;
    this.marks = StagerewardModel.modelsArray.map((stage, index, { length }) => {
      const node = progress_node.instantiate();
      // Spreads the marks evenly, with the last one at the right end. With four stages they lie at
      // -0.25, 0, 0.25 and 0.5 of the width, which matches the bar's progress of n / 4 at stage n.
      node.x = bar.width * ((index + 1) / length - 0.5);
      bar.addChild(node);
      const mark = this.addChildView(new WorkshopSettleProgressNode(stage));
      mark.bindNode(node);
      return mark;
    });
  }

  protected override onOpen(): void {
    super.onOpen();
    const data = this.viewController.event.workshopData;
    const orders = data.record.taskCompleteTimes;
    const bells = data.earnedInShift(TaskRewardType.WorkshopPassValue);
    this.result = { orders, bells, stages: fractionalStageCount(orders) };
    this.parts.task_complete_count.string = String(orders);
    this.parts.star_count.string = `×${data.earnedInShift(TaskRewardType.RewardStar)}`;
    this.showShare();
    this.animateResult();
  }

  private animateResult(): void {
    const { containers, parts, result } = this;
    // Everything is hidden and set back to zero first, because the steps below reveal the
    // containers one at a time.
    for (const container of Object.values(containers)) container.active = false;
    parts.click_btn.node.active = true;
    this.showBells(0);
    this.showStages(0);
    this.stopMotions();
    const motion = tween(this).delay(0.2);
    // Adds steps to the shared `motion` and returns it, so each part waits for the one before. The
    // node becomes active only when its own step begins.
    const pop = (node: Node) =>
      motion
        .call(() => {
          node.setScale(0.4).active = true;
        })
        .animate(POP, (share) => node.setScale(0.4 + 0.6 * share), { easing: 'backOut' });
    motion.call(() => {
      uiSound.play(AudioPath.WORKSHOP_LAUGH);
      throwConfetti(parts.confetti);
    });
    pop(containers.orders);
    pop(containers.rewards).animate(COUNT, (share) => this.showBells(share * result.bells));
    // The time grows with the result, so the bar keeps the same pace: 2.5 stages take 1.25
    // seconds.
    pop(containers.stages).animate(STAGE * result.stages, (share) =>
      this.showStages(share * result.stages),
    );
    this.play(pop(containers.buttons).call(() => this.finishAnimation()));
  }

  /**
   * Runs after a tap and also as the last step of the chain. After an early tap, all the reached
   * marks that were still unlit light up together.
   */
  private finishAnimation(): void {
    this.stopMotions();
    for (const container of Object.values(this.containers)) fade(container.setScale(1), true);
    this.parts.click_btn.node.active = false;
    this.showBells(this.result.bells);
    this.showStages(this.result.stages);
  }

  private showBells(bells: number): void {
    // Rounding up keeps the count whole on the way: 12 bells at a share of 0.3 give 3.6, shown as
    // 4. At a share of 1 the number is exact.
    this.parts.bell_count.string = `×${Math.ceil(bells)}`;
  }

  private showStages(stages: number): void {
    const { marks } = this;
    // With no stages in the table, dividing by 1 gives 0 instead of NaN.
    this.parts.progress_bg.progress = stages / (marks.length || 1);
    // A mark lights up only when its whole stage is covered: 2.5 lights the first two and leaves
    // the third dark.
    for (const [index, mark] of marks.entries()) mark.showReached(index + 1 <= stages);
  }

  private showShare(): void {
    const { share_btn, share_reward_container, share_reward_icon, share_reward_count } = this.parts;
    const [reward] = this.viewController.event.nextShareReward;
    share_btn.node.active = PlatformManager.instance.platform.enableShare();
    // Without a further reward only the reward's picture and amount disappear. The button itself
    // depends on the platform alone.
    fade(share_reward_container, reward !== undefined);
    if (!reward) return;
    void setRewardPicture(share_reward_icon, reward);
    share_reward_count.string = `×${reward.amount}`;
  }

  private shareForReward(): void {
    const title = i18nManager.getLabel('workshop_share_title', [this.result.orders]);
    const message = { title, imageUrl: sharePictureUrl('workshop/workshop_share.jpg'), query: '' };
    PlatformManager.instance.platform.share(message, ShareType.Workshop);
    FunctionsUtils.showFullScreenRewardViewWithPbData(this.viewController.event.payShareReward());
    // Reads the next reward again, since the payment may have changed it.
    this.showShare();
  }
}
