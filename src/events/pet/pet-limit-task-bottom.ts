import { Label, Node, tween } from '../../engine';
import { GuideManager } from '../../guide/guide-manager';
import { TaskBottom } from '../../tasks/order-cards/task-bottom';
import { TaskCountdown } from '../../tasks/order-cards/task-countdown';
import type { PetLimitTask } from './pet-limit-task';

const WIGGLE = [-10, 17, -12, 7, -4, 2];

/** The card of the cat's order, with the reward and the remaining time. */
export class PetLimitTaskBottom extends TaskBottom<PetLimitTask> {
  private readonly extras = this.needs({ prompt: Node, bonus: Label, clock: Node });
  private readonly countdown = this.addChildView(new TaskCountdown(this));

  protected override onInit(): void {
    super.onInit();
    const wiggle = tween(this.extras.prompt).delay(2);
    for (const angle of WIGGLE) wiggle.by(0.3, { angle });
    wiggle.repeatForever().start();
    this.countdown.bindNode(this.extras.clock);
  }

  override showNpc(): void {
    void this.taskNPC.show('NPC5', 0);
  }

  /** A player who has delivered an order without help needs no lesson about the next one. */
  protected override onDelivered(): void {
    super.onDelivered();
    GuideManager.instance.finishGuide('PetTaskChecker');
  }

  protected override onReadyChange(animated: boolean): void {
    super.onReadyChange(animated);
    this.extras.bonus.string = `×${this.task.row.bonus}`;
    this.countdown.showUnlessReady(this.isReady);
  }
}
