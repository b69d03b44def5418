import { AudioPath } from '../../core/audio-path';
import { fade, Node, type Point, type Rect, type Tween, tween, uiSound } from '../../engine';
import { type ChildView, PLButton } from '../../ui';
import type { BaseTask } from '../base-task';
import { ITEM_FLIGHT } from '../reward-kinds';
import { type PartHost, StripPart } from '../strip/strip-part';
import type { TaskHandler } from '../task-handler';
import { TaskManager } from '../task-manager';
import type { NpcRoster } from './npc-roster';
import { TaskRewards } from './task-rewards';
import { TaskSlots } from './task-slots';

/** What a card may ask of its strip. */
export interface CardHost extends PartHost {
  readonly npcs: NpcRoster;
  onCompleteButtonHandle(task: BaseTask): Promise<boolean>;
  /** The card that a finger was on its way to when it came down on this one. */
  findAimedCard(touch: Point, card: BaseTaskBottom): BaseTaskBottom;
  /** Brings it in line with the orders, at once, and this card into view: it may have changed its place. */
  refreshAndReveal(card: BaseTaskBottom): void;
}

/** Seconds. */
const POP_OUT = 0.2;
/** From the wanted items to each side of the card. */
const PADDING = 8;

/**
 * The card of one order, used again for later ones. Its prefab has a `PLButton` on the root and a
 * `deliverButton`, and may have `orderSlots` and `orderRewards`. A family adds its looks through
 * the `on…` methods.
 */
export class BaseTaskBottom<T extends BaseTask = BaseTask> extends StripPart {
  declare strip: CardHost;
  task!: T;
  /** Its order is gone, and it plays its way out. */
  isLeaving = false;
  /** It has played it, and nothing of it is seen any more. */
  hasLeft = false;

  /** How long it stays after a delivery, in seconds. */
  readonly deliveryTime: number = ITEM_FLIGHT + 0.6;
  /** How far the rewards may hang down from their node. */
  protected readonly rewardHeight = { waiting: 104, ready: 52 };
  protected slots: TaskSlots | null = null;
  protected rewards: TaskRewards | null = null;
  protected isReady = false;

  private leastWidth = 0;
  private exit: Tween | null = null;
  private breath: Tween | null = null;
  private readonly base = this.needs({ complete_btn: Node });

  /** It shows another order from now on. */
  protected onTaskChange(): void {}
  /** The order can be delivered now, or no longer. Also called with each new order. */
  protected onReadyChange(_animated: boolean): void {}
  /** A tap while something is missing. */
  protected onEarlyTap(): void {}
  /** The delivered items have arrived. */
  protected onDelivered(): void {}
  /** It has left the strip and waits in the pool. */
  protected onFree(): void {}

  protected override onInit(): void {
    this.leastWidth = this.node.width;
    this.slots = this.bindPart('slots', new TaskSlots());
    this.rewards = this.bindPart('rewards', new TaskRewards());
    this.node.component(PLButton).onPress(({ point }) => {
      const card = this.strip.findAimedCard(point, this);
      return () => card.tap();
    });
  }

  tap(): void {
    if (this.isLeaving) return;
    if (this.isReady) void this.strip.onCompleteButtonHandle(this.task);
    else this.onEarlyTap();
  }

  get taskManager(): TaskManager {
    return TaskManager.instance;
  }
  get taskHandler(): TaskHandler | undefined {
    return this.taskManager.getTaskHandler(this.task.taskType);
  }

  // ---- points on the screen ----

  /** What a guide points at. */
  getTaskRect(): Rect {
    return this.getViewRect();
  }
  get completeBtnPoint(): Point {
    return this.base.complete_btn.worldPosition;
  }
  /** Where reward icons begin to fly. */
  get rewardPoint(): Point {
    return this.rewards?.firstIconPosition ?? this.node.worldPosition;
  }
  /** Where a wanted item will be when the card has come to its place, and the strip to rest. */
  slotPosition(index: number): Point {
    return this.positionAtRest((this.slots?.shown[index] ?? this).node);
  }
  /** The same for any part of the card. */
  protected positionAtRest({ worldPosition: point }: Node): Point {
    const { node, goal, strip } = this;
    if (!goal || !node.parent) return point;
    const place = node.parent.toWorld({ x: goal.x + strip.remainingScroll, y: goal.y });
    return { x: point.x + place.x - node.worldPosition.x, y: point.y };
  }
  /** Where delivered items go from their slots. */
  protected get receiverPoint(): Point {
    return this.node.worldPosition;
  }

  // ---- what it shows ----

  setTask(task: T): void {
    this.task = task;
    this.isLeaving = this.hasLeft = false;
    this.slots?.setItems(task.taskItems);
    this.node.setScale(1).width = Math.max(this.leastWidth, (this.slots?.width ?? 0) + 2 * PADDING);
    this.onTaskChange();
    this.refreshRewards();
    this.setReady(task.checkTaskComplete(), false);
  }

  /** Called with each layout. */
  updateView(animated: boolean): void {
    for (const slot of this.slots?.shown ?? []) slot.updateView(animated);
    const isReady = this.task.checkTaskComplete();
    if (isReady !== this.isReady) this.setReady(isReady, animated);
  }

  /** Running events decide which rewards count. */
  refreshRewards(): void {
    const { taskManager, boardType } = this;
    const shown = taskManager
      .rewardsOf(this.task, boardType)
      .filter(({ type }) => !taskManager.isRewardHide(type));
    this.rewards?.setRewards(shown, boardType);
    this.fitRewards();
  }

  private fitRewards(seconds = 0): void {
    this.rewards?.fitHeight(this.rewardHeight[this.isReady ? 'ready' : 'waiting'], seconds);
  }

  private setReady(isReady: boolean, animated: boolean): void {
    const { complete_btn: button } = this.base;
    this.isReady = isReady;
    fade(button.setScale(1), isReady);
    this.fitRewards(animated ? 0.2 : 0);
    this.onReadyChange(animated);
    if (!animated || !isReady) return;
    // It passes in front of the others on its way to the first place.
    this.node.siblingIndex = -1;
    tween(button.setScale(0)).to(0.28, { scale: 1 }, { easing: 'backOut' }).start();
  }

  /** The button of the best next step breathes. */
  set isNext(value: boolean) {
    if (value === (this.breath !== null)) return;
    const { complete_btn: button } = this.base;
    this.breath?.stop();
    this.breath = null;
    if (!value) {
      button.scale = 1;
      return;
    }
    this.breath = tween(button)
      .delay(0.4)
      .to(0.8, { scale: 1.04 }, { easing: 'sineInOut' })
      .to(0.8, { scale: 1 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }

  // ---- the way out ----

  playDelivery(): void {
    const { task } = this;
    tween(this.base.complete_btn).to(0.1, { scale: 0 }, { easing: 'sineIn' }).start();
    this.delayCall(ITEM_FLIGHT, () => {
      if (!this.isLeavingWith(task)) return;
      uiSound.play(AudioPath.SFX_STAGE_SUCCESS);
      this.onDelivered();
    });
  }

  /** An item of this order has landed in its slot. */
  showItemArrival(task: BaseTask, index: number): void {
    if (this.isLeavingWith(task)) this.slots?.shown[index]?.sendItemTo(this.receiverPoint);
  }

  /** `done` is called when it is gone. */
  playExit(delay: number, done: () => void): void {
    this.isLeaving = true;
    this.isNext = false;
    this.exit = tween(this.node)
      .delay(delay)
      .to(POP_OUT, { scale: 0 }, { easing: 'sineIn' })
      .call(() => {
        this.hasLeft = true;
        done();
      })
      .start();
  }

  freeSelf(): void {
    this.exit?.stop();
    this.leavePlace();
    this.onFree();
  }

  /** By the time that a flight lands, the card may show another order. */
  private isLeavingWith(task: BaseTask): boolean {
    return this.isLeaving && this.task === task;
  }

  private bindPart<V extends ChildView>(name: string, part: V): V | null {
    const node = this.getNodeWithName(name);
    if (!node) return null;
    this.addChildView(part).bindNode(node);
    return part;
  }
}
