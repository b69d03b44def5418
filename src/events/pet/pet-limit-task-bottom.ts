import { TickManager } from '../../core/tick-manager';
import { Label, Node, tween } from '../../engine';
import { TaskBottom } from '../../tasks/cards/task-bottom';
import type { PetLimitTask } from './pet-limit-task';

const WIGGLE = [-10, 17, -12, 7, -4, 2];

/** The cat's own order, with what it pays and the time that is left. */
export class PetLimitTaskBottom extends TaskBottom<PetLimitTask> {
  private readonly extras = this.needs({
    prompt: Node,
    bonus: Label,
    clock: Node,
    time_label: Label,
  });

  protected override onInit(): void {
    super.onInit();
    const wiggle = tween(this.extras.prompt).delay(2);
    for (const angle of WIGGLE) wiggle.by(0.3, { angle });
    wiggle.repeatForever().start();
    this.loopCall(1, 1, () => {
      if (this.node.parent && !this.isLeaving) this.showTime();
    });
  }

  override showNpc(): void {
    void this.taskNPC.show('NPC5', 0);
  }

  override updateView(animated: boolean): void {
    super.updateView(animated);
    this.extras.bonus.string = `×${this.task.row.bonus}`;
    this.showTime();
  }

  private showTime(): void {
    const end = this.taskHandler?.getTaskLimitedTimeData(this.task)?.timestamp ?? 0;
    const left = Math.max(0, end - TickManager.timestamp);
    this.extras.clock.active = !this.isReady;
    this.extras.time_label.string = TickManager.formatActivityButtonTime(left);
  }
}
