import { isAtBoard } from '../../../activities/pages';
import { BoardType } from '../../../board/model/game-board-define';
import { tunables } from '../../../config/tunables';
import { AudioPath } from '../../../core/audio-path';
import { EventName } from '../../../core/event-name';
import { TickManager } from '../../../core/tick-manager';
import { fade, Label, Node, tween, uiSound } from '../../../engine';
import { TaskBottom } from '../../../tasks/order-cards/task-bottom';
import { TaskCountdown } from '../../../tasks/order-cards/task-countdown';
import { ITEM_FLIGHT } from '../../../tasks/reward-kinds';
import { preloadSounds, pulseOnce } from '../../../ui';
import { WorkshopController } from '../workshop-controller';
import { WorkshopTask } from '../workshop-task';

const RATTLE = [14, -14, 10, -10, 0];

/**
 * The order card of the workshop's fairy. It also shows how much time is left of her shift, and how
 * many of her orders were delivered in it.
 */
export class WorkshopTaskBottom extends TaskBottom<WorkshopTask> {
  /** The next order appears as soon as the items have landed, because the shift's time is running. */
  override readonly deliveryTime = ITEM_FLIGHT + 0.15;
  protected override readonly rewardHeight = { waiting: 62, ready: 52 };
  private readonly data = WorkshopController.instance.workshopData;
  private readonly extras = this.needs({
    fairy: Node,
    alarm: Node,
    clock: Node,
    complete_count: Label,
  });
  private readonly countdown = this.addChildView(
    new TaskCountdown(this, {
      deadline: () => WorkshopController.instance.shiftEndTime,
      format: TickManager.formatTimeWithoutUnit,
      onTick: (left) => this.updateShiftEndAlarm(left),
    }),
  );

  protected override onInit(): void {
    super.onInit();
    preloadSounds(AudioPath.WORKSHOP_LAUGH, AudioPath.WORKSHOP_TIMEOUT);
    this.countdown.bindNode(this.extras.clock);
    this.addEventListener(EventName.WORKSHOP_LOOP_TASK_COMPLETE, this.showCompletedCount);
    tween(this.extras.fairy)
      .by(1.1, { y: 6 }, { easing: 'sineInOut' })
      .by(1.1, { y: -6 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }

  /** Does nothing: the prefab already contains the fairy. */
  override showNpc(): void {}

  protected override onTaskChange(): void {
    super.onTaskChange();
    this.showCompletedCount();
  }

  /** The card stays in the strip for the whole shift. */
  protected override findNextOrder(): WorkshopTask | undefined {
    const open = this.taskManager.getAllDoingTasks(this.boardType);
    return open.find((task) => task instanceof WorkshopTask);
  }

  protected override onReturnedToPool(): void {
    this.extras.alarm.active = false;
  }

  protected override onReadyChange(animated: boolean): void {
    super.onReadyChange(animated);
    this.countdown.showUnlessReady(this.isReady);
  }

  protected override onEarlyTap(): void {
    pulseOnce(this.extras.fairy);
  }

  protected override onDelivered(): void {
    super.onDelivered();
    pulseOnce(this.extras.fairy);
    uiSound.play(AudioPath.WORKSHOP_LAUGH);
  }

  private showCompletedCount(): void {
    this.extras.complete_count.string = String(this.data.record.taskCompleteTimes);
  }

  /**
   * Shows an alarm clock in the last seconds of the shift. Its sound is played only when it
   * appears.
   */
  private updateShiftEndAlarm(secondsLeft: number): void {
    const { alarm } = this.extras;
    const isDue = secondsLeft > 0 && secondsLeft <= tunables.shiftEndSeconds;
    if (isDue && !alarm.active && isAtBoard(BoardType.MAIN))
      uiSound.play(AudioPath.WORKSHOP_TIMEOUT);
    fade(alarm, isDue);
    if (!isDue) return;
    const rattle = tween(alarm);
    for (const angle of RATTLE) rattle.to(0.07, { angle });
    rattle.start();
  }
}
