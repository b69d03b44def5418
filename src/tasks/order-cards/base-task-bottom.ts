import { AudioPath } from '../../core/audio-path';
import {
  fade,
  Node,
  type Point,
  type Rect,
  strayTaps,
  type Tween,
  tween,
  tweens,
  uiSound,
} from '../../engine';
import { type ChildView, PLButton } from '../../ui';
import type { BaseTask } from '../base-task';
import { ITEM_FLIGHT } from '../reward-kinds';
import { type PartHost, StripPart } from '../strip/strip-part';
import type { TaskHandler } from '../task-handler';
import { TaskManager } from '../task-manager';
import type { NpcRoster } from './npc-roster';
import { TaskRewards } from './task-rewards';
import { TaskSlots } from './task-slots';

/** What an order card needs from the strip. */
export interface CardHost extends PartHost {
  readonly npcs: NpcRoster;
  onCompleteButtonHandle(task: BaseTask): Promise<boolean>;
  /**
   * Returns the card that the player meant to touch. It may differ from `touchedCard`, because
   * cards move.
   */
  findAimedCard(touch: Point, touchedCard: BaseTaskBottom): BaseTaskBottom;
  /** Returns where the box of unclaimed items is on the screen, or where it would appear. */
  getUnclaimedBtnWorldPos(): Point;
  /**
   * Refreshes the strip at once and scrolls to this card, which may have moved to another place.
   */
  refreshAndScrollTo(card: BaseTaskBottom): void;
}

/** Seconds in which a card shrinks and disappears. */
const POP_OUT = 0.2;
/** Space between the wanted items and each side of the card. */
const PADDING = 8;

/**
 * The card of an order. It is reused for later orders. Its prefab has a `PLButton` on the root and
 * a `deliverButton`, and may have `orderSlots` and `orderRewards`. Subclasses for special types of
 * orders add their looks in the `on…` methods.
 */
export class BaseTaskBottom<T extends BaseTask = BaseTask> extends StripPart {
  declare strip: CardHost;
  task!: T;
  /**
   * Whether the card's order was delivered or has ended. The card then disappears, unless it has a
   * next order to show.
   */
  isLeaving = false;
  /** Whether the card has finished disappearing. */
  hasLeft = false;

  /** Seconds for which the card still shows an order after its delivery. */
  readonly deliveryTime: number = ITEM_FLIGHT + 0.6;
  /**
   * How far the rewards may hang down from their node: while items are missing, and when the order
   * is ready.
   */
  protected readonly rewardHeight = { waiting: 104, ready: 52 };
  protected slots: TaskSlots | null = null;
  protected rewards: TaskRewards | null = null;
  protected isReady = false;

  private leastWidth = 0;
  private exit: Tween | null = null;
  private breath: Tween | null = null;
  private readonly base = this.needs({ complete_btn: Node });

  /** Called when the card gets another order. */
  protected onTaskChange(): void {}
  /** Called when the order becomes ready for delivery or no longer is, and for each new order. */
  protected onReadyChange(_animated: boolean): void {}
  /** Called when the player taps the card of an order that can't be delivered yet. */
  protected onEarlyTap(): void {}
  /** Called when the player delivers the order. Its items are still on their way to the card. */
  protected onDelivered(): void {}
  /**
   * Returns the order that the card shows next without leaving the strip, or undefined if the card
   * has to disappear.
   */
  protected findNextOrder(): T | undefined {
    return undefined;
  }
  /** Called when the card has left the strip and waits to be reused. */
  protected onReturnedToPool(): void {}

  protected override onInit(): void {
    this.leastWidth = this.node.width;
    this.slots = this.bindPart('slots', new TaskSlots());
    this.rewards = this.bindPart('rewards', new TaskRewards());
    this.node.component(PLButton).chooseActionOnPress(({ point }) => {
      const card = this.strip.findAimedCard(point, this);
      return () => card.tap();
    });
  }

  tap(): void {
    if (this.isLeaving) return;
    if (!this.isReady) this.onEarlyTap();
    else if (!this.isOrderTooNewToDeliver) void this.strip.onCompleteButtonHandle(this.task);
  }

  /**
   * Whether a tap can't be meant for the order on the card, because the order has only just taken
   * the place of another one. Players who keep tapping there need longer to notice it.
   */
  private get isOrderTooNewToDeliver(): boolean {
    const keepsTapping = strayTaps.wasJustTappedWithin(this.getViewRect());
    return strayTaps.isTooNewToTap(this.base.complete_btn, keepsTapping);
  }

  get taskManager(): TaskManager {
    return TaskManager.instance;
  }
  get taskHandler(): TaskHandler | undefined {
    return this.taskManager.getTaskHandler(this.task.taskType);
  }

  // ---- points on the screen ----

  /** Returns the area that a guide points at. */
  getTaskRect(): Rect {
    return this.getViewRect();
  }
  get completeBtnPoint(): Point {
    return this.base.complete_btn.worldPosition;
  }
  get rewardFlightStart(): Point {
    return this.rewards?.firstIconPosition ?? this.node.worldPosition;
  }
  /** Returns where a wanted item will be when the card and the strip have stopped moving. */
  slotPositionAtRest(index: number): Point {
    return this.worldPositionAtRest((this.slots?.shown[index] ?? this).node);
  }
  /** Returns where a node of the card will be when the card and the strip have stopped moving. */
  protected worldPositionAtRest(part: Node): Point {
    const { node, goal, strip } = this;
    const point = part.worldPosition;
    if (!goal || !node.parent) return point;
    const place = node.parent.toWorld({ x: goal.x + strip.distanceToScrollGoal, y: goal.y });
    return { x: point.x + place.x - node.worldPosition.x, y: point.y };
  }
  /** The position to which delivered items move from their slots. */
  protected get receiverPoint(): Point {
    return this.node.worldPosition;
  }

  // ---- what it shows ----

  setTask(task: T, animated = false): void {
    this.task = task;
    this.isLeaving = this.hasLeft = false;
    this.slots?.setItems(task.taskItems);
    this.node.width = Math.max(this.leastWidth, (this.slots?.width ?? 0) + 2 * PADDING);
    this.onTaskChange();
    this.refreshRewards();
    this.setReady(task.checkTaskComplete(), animated);
  }

  /** Called each time that the strip is refreshed. */
  updateView(animated: boolean): void {
    for (const slot of this.slots?.shown ?? []) slot.updateView(animated);
    const isReady = this.task.checkTaskComplete();
    if (isReady !== this.isReady) this.setReady(isReady, animated);
  }

  /**
   * Updates the rewards on the card, because the rewards of a live event count only while the event
   * is open.
   */
  refreshRewards(): void {
    const { taskManager, boardType } = this;
    const shown = taskManager
      .payableRewardsOf(this.task, boardType)
      .filter(({ type }) => !taskManager.isRewardHide(type));
    this.rewards?.setRewards(shown, boardType);
    this.shrinkRewardsToFit();
  }

  private shrinkRewardsToFit(seconds = 0): void {
    this.rewards?.fitHeight(this.rewardHeight[this.isReady ? 'ready' : 'waiting'], seconds);
  }

  private setReady(isReady: boolean, animated: boolean): void {
    const { complete_btn: button } = this.base;
    this.isReady = isReady;
    fade(button.setScale(1), isReady);
    this.shrinkRewardsToFit(animated ? 0.2 : 0);
    this.onReadyChange(animated);
    if (!animated || !isReady) return;
    // Ready cards move to the first place. On its way there, the card must be drawn above the
    // others.
    this.node.siblingIndex = -1;
    tween(button.setScale(0)).to(0.28, { scale: 1 }, { easing: 'backOut' }).start();
  }

  /** Lets the deliver button pulse if this order is the best next step. */
  set isBestNextStep(value: boolean) {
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

  // ---- leaving the strip ----

  playDelivery(): void {
    const { complete_btn: button } = this.base;
    tween(button)
      .to(0.1, { scale: 0 }, { easing: 'sineIn' })
      .call(() => (button.active = false))
      .start();
    uiSound.play(AudioPath.SFX_STAGE_SUCCESS);
    this.onDelivered();
  }

  /**
   * Called when a delivered item has arrived at its slot. Moves it on to `receiverPoint`, unless
   * the card already shows another order.
   */
  passItemToReceiver(task: BaseTask, slotIndex: number): void {
    if (this.isLeavingWith(task)) this.slots?.shown[slotIndex]?.sendItemTo(this.receiverPoint);
  }

  /**
   * After `delay` seconds, the card disappears or shows the next order, if it has one. Then calls
   * `done`.
   */
  playExit(delay: number, done: () => void): void {
    this.isLeaving = true;
    this.isBestNextStep = false;
    this.exit = tween(this.node)
      .delay(delay)
      .call(() => {
        const next = this.findNextOrder();
        if (!next) {
          this.popOut(done);
          return;
        }
        this.setTask(next, true);
        // Only the button ignores taps at first. The wanted items don't, because a tap on them only
        // explains the item.
        strayTaps.noteSurprise(this.base.complete_btn, true);
        for (const slot of this.slots?.shown ?? []) slot.popInItem();
        // While other cards are disappearing, `done` doesn't refresh the strip.
        this.updateView(true);
        done();
      })
      .start();
  }

  private popOut(done: () => void): void {
    this.stopPopIn();
    this.exit = tween(this.node)
      .to(POP_OUT, { scale: 0 }, { easing: 'sineIn' })
      .call(() => {
        this.hasLeft = true;
        done();
      })
      .start();
  }

  /** Clears the card before it goes back to its pool. */
  freeSelf(): void {
    this.exit?.stop();
    // The button may still be shrinking after a delivery.
    tweens.stopAllOf(this.base.complete_btn);
    this.hideAtOnce();
    this.onReturnedToPool();
  }

  /**
   * Whether the card is disappearing and still shows this order. Checked when a flying item
   * arrives, because the card may have been reused for another order by then.
   */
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
