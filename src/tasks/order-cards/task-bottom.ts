import { Atlas, fade, Node, type Point, Skeleton, Sprite, tween, tweens } from '../../engine';
import { crossfadeFrame } from '../../ui';
import type { BaseTask } from '../base-task';
import { BaseTaskBottom } from './base-task-bottom';
import { TaskNPC } from './task-npc';

/** Colours of the awnings. The fifth one, jade, is only for orders that are ready. */
const awnings = ['rose', 'sky', 'honey', 'grape'] as const;

/**
 * How much wider the rewards on one side of the NPC are than the frame on the other side. The NPC
 * moves by half of it, to the centre of the free space.
 */
const BESIDE_NPC = 80;

/** The standard order card: an NPC behind a counter. `orderCard` makes its prefab. */
export class TaskBottom<T extends BaseTask = BaseTask> extends BaseTaskBottom<T> {
  taskNPC!: TaskNPC;

  private readonly parts = this.needs({
    light: Node,
    wall: Sprite,
    npc: Skeleton,
    awning: Sprite,
    counter: Sprite,
    thanks: Node,
    sparks: Node,
    board: Atlas,
  });

  protected override onInit(): void {
    super.onInit();
    this.taskNPC = new TaskNPC(this.parts.npc);
    this.parts.npc.node.x = -BESIDE_NPC / 2;
  }

  /**
   * Number of the card's awning and of the NPC's outfit. It depends only on the order's id, so that
   * a card always looks the same.
   */
  private get variant(): number {
    return Number(this.task.taskId) % awnings.length || 0;
  }

  protected override get receiverPoint(): Point {
    return this.node.toWorld({ x: this.parts.npc.node.x, y: -10 });
  }

  showNpc(): void {
    void this.taskNPC.show(this.strip.npcs.findOrAssignNpc(this.task.markStr), this.variant);
  }

  /** Another NPC takes over the order if the player no longer invites the first one. */
  replaceUninvitedNpc(): void {
    if (this.strip.npcs.findOrAssignNpc(this.task.markStr) !== this.taskNPC.name) this.showNpc();
  }

  /** Sets the colours of the card. A family with other colours overrides this. */
  protected updateBottomBg(isReady: boolean): void {
    const { wall, counter, awning, board } = this.parts;
    const end = isReady ? '-ready' : '';
    crossfadeFrame(wall, board.frame(`order/wall${end}`));
    crossfadeFrame(counter, board.frame(`order/counter${end}`));
    crossfadeFrame(awning, board.frame(`order/awning-${isReady ? 'jade' : awnings[this.variant]}`));
  }

  protected override onTaskChange(): void {
    fade(this.parts.thanks, false);
    this.showNpc();
  }

  protected override onReadyChange(animated: boolean): void {
    const { isReady } = this;
    const { awning, light, sparks } = this.parts;
    this.updateBottomBg(isReady);
    for (const glow of [light, sparks]) fade(glow, isReady, 0.3);
    if (!animated || !isReady) return;
    tween(awning.node.setScale(1, 0.7)).to(0.3, { scaleY: 1 }, { easing: 'backOut' }).start();
    this.taskNPC.hop();
  }

  protected override onEarlyTap(): void {
    this.taskNPC.hop();
  }

  protected override onDelivered(): void {
    const { thanks } = this.parts;
    this.taskNPC.playCompleteAnim();
    tweens.stopAllOf(thanks);
    fade(thanks.setScale(0).setPosition(-8, 60), true, 0);
    tween(thanks).to(0.2, { scale: 1 }, { easing: 'backOut' }).start();
    tween(thanks).to(this.deliveryTime, { y: 100 }, { easing: 'sineOut' }).start();
  }
}
