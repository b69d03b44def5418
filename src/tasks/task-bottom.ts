import type { BoardType } from '../board/model/game-board-define';
import { withItemFrame } from '../board/model/item-sprites';
import { playSound } from '../board/view/board-sounds';
import { AudioPath } from '../core/audio-path';
import {
  type Atlas,
  Label,
  Node,
  type Point,
  Skeleton,
  Sprite,
  type Tween,
  tween,
} from '../engine';
import { ChildView, PLButton } from '../ui';
import type { BaseTask, TaskReward } from './base-task';
import { ON_THE_WAY, rewardKinds } from './reward-kinds';
import { TaskManager } from './task-manager';
import { TaskNPC } from './task-npc';
import { TaskSlot } from './task-slot';

/** Pictures that change with what a stall shows. */
export interface StallPictures {
  readonly board: Atlas;
  readonly common: Atlas;
}

/** What the strip does when somebody touches a stall. */
export interface StallTouch {
  deliver(card: TaskBottom): void;
  /** Tells what a thing is and where it comes from. */
  explain(itemId: string): void;
}

/** Jade is for stalls that are ready. */
const awnings = ['rose', 'sky', 'honey', 'grape'] as const;

/** Seconds of the ways in and out, and from one place of the strip to another. */
const WAY = { in: 0.24, out: 0.2, along: 0.35 } as const;
/** Until a neighbour who was served is gone: waits for the things, and is pleased with them. */
export const SERVED = ON_THE_WAY + 0.6;

/** The stall of one order. */
export class TaskBottom extends ChildView {
  task!: BaseTask;
  /** Its order was handed over. */
  isLeaving = false;
  npc!: TaskNPC;

  private isReady = false;
  private slots: readonly TaskSlot[] = [];
  private goal = 0;
  private way: Tween | null = null;
  private exit: Tween | null = null;
  private joy: Tween | null = null;
  private breath: Tween | null = null;
  private readonly parts = this.needs({
    ...{ light: Node, wall: Sprite, npc: Skeleton, awning: Sprite, counter: Sprite },
    ...{ slot_0: Sprite, slot_1: Sprite, slot_2: Sprite, reward_0: Node, reward_1: Node },
    ...{ complete_btn: Node, thanks: Node, sparks: Node },
  });

  constructor(
    private readonly pictures: StallPictures,
    private readonly touch: StallTouch,
    /** Stalls get their colours by turns. */
    private readonly turn: number,
  ) {
    super();
  }

  protected override onInit(): void {
    const { npc, slot_0, slot_1, slot_2 } = this.parts;
    this.npc = new TaskNPC(npc);
    const explain = (itemId: string) => this.touch.explain(itemId);
    this.slots = [slot_0, slot_1, slot_2].map((slot) => new TaskSlot(slot, this.pictures, explain));
    this.node.component(PLButton).onTouchEnd = () => {
      if (this.isReady) this.touch.deliver(this);
      else this.npc.hop();
    };
  }

  /** Where a wanted thing will be shown on the screen when the stall has come to its place. */
  slotPoint(index: number): Point {
    const { x, y } = this.slots[index]?.point ?? this.node.worldPosition;
    return { x: x + this.goal - this.node.x, y };
  }
  /** Where icons begin to fly. */
  get rewardPoint(): Point {
    return this.parts.reward_0.worldPosition;
  }

  // ---- what it shows ----

  take(task: BaseTask, board: BoardType, neighbour: string): void {
    this.task = task;
    this.isLeaving = false;
    this.exit?.stop();
    this.joy?.stop();
    this.node.scale = 1;
    this.parts.thanks.active = false;
    const { taskItems } = task;
    for (const [index, slot] of this.slots.entries()) {
      slot.take(taskItems[index], index, taskItems.length);
    }
    const { reward_0, reward_1 } = this.parts;
    const shown = TaskManager.instance
      .rewardsOf(task, board)
      .filter(({ type }) => !TaskManager.instance.isRewardHide(type))
      .reverse();
    for (const [index, sign] of [reward_0, reward_1].entries()) {
      this.showReward(sign, shown[index], board);
    }
    this.showReady(false);
    this.updateView(false);
    void this.npc.come(neighbour);
  }

  /** Shows what is there of all that is wanted. */
  updateView(isLively = true): void {
    for (const slot of this.slots) slot.refresh(isLively);
    const isReady = this.task.checkTaskComplete();
    if (isReady === this.isReady) return;
    this.showReady(isReady);
    if (!isLively || !isReady) return;
    // It passes in front of the others on its way to the first place.
    this.node.siblingIndex = -1;
    const { awning, complete_btn: button, light } = this.parts;
    tween(awning.node.setScale(1, 0.7)).to(0.3, { scaleY: 1 }, { easing: 'backOut' }).start();
    tween(button.setScale(0)).to(0.28, { scale: 1 }, { easing: 'backOut' }).start();
    light.opacity = 0;
    tween(light).to(0.3, { opacity: 255 }).start();
    this.npc.hop();
  }

  private showReady(isReady: boolean): void {
    const { wall, counter, awning, light, sparks, complete_btn, reward_0, reward_1 } = this.parts;
    const { board } = this.pictures;
    const end = isReady ? '-ready' : '';
    this.isReady = isReady;
    wall.frame = board.frame(`order/stall${end}`);
    counter.frame = board.frame(`order/counter${end}`);
    const own = awnings[this.turn % awnings.length];
    awning.frame = board.frame(`order/awning-${isReady ? 'jade' : own}`);
    light.active = isReady;
    sparks.active = isReady;
    complete_btn.active = isReady;
    complete_btn.scale = 1;
    for (const slot of this.slots) slot.canExplain = !isReady;
    // The button needs the room of the second sign.
    const isTight = isReady && reward_1.active;
    reward_0.setPosition(59, isTight ? 66 : 52).scale = isTight ? 0.82 : 1;
    reward_1.setPosition(59, isTight ? 37 : 12).scale = isTight ? 0.82 : 1;
    complete_btn.y = isTight ? -7 : -2;
  }

  private showReward(sign: Node, reward: TaskReward | undefined, board: BoardType): void {
    sign.active = reward !== undefined;
    if (!reward) return;
    const { type, count, goodId } = reward;
    const picture = (sign.find('picture') as Node).component(Sprite);
    (sign.find('count') as Node).component(Label).string = `×${count}`;
    if (goodId) withItemFrame(goodId, (frame) => (picture.frame = frame));
    else picture.frame = this.pictures.common.frame(rewardKinds[type]?.picture?.(board) ?? '');
  }

  // ---- motion ----

  /** The button of the next best step breathes. */
  set isNext(value: boolean) {
    if (value === (this.breath !== null)) return;
    const { complete_btn: button } = this.parts;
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

  appear(): void {
    tween(this.node.setScale(0.2)).to(WAY.in, { scale: 1 }, { easing: 'backOut' }).start();
  }

  moveTo(x: number, isLively: boolean): void {
    if (isLively && x === this.goal) return;
    this.goal = x;
    this.way?.stop();
    if (!isLively) this.node.x = x;
    else this.way = tween(this.node).to(WAY.along, { x }, { easing: 'sineInOut' }).start();
  }

  /** On its way it counts as being wherever it passes. */
  isWithin(left: number, right: number): boolean {
    const { x } = this.node;
    return Math.max(x, this.goal) > left && Math.min(x, this.goal) < right;
  }

  /** A thing has landed on the counter. */
  receive(index: number): void {
    // It may serve as another stall by now.
    if (this.isLeaving) this.slots[index]?.handOver();
  }

  /** As soon as the things are there, the neighbour takes them, is pleased and goes. */
  thank(): void {
    const { complete_btn: button, thanks } = this.parts;
    this.isNext = false;
    this.isLeaving = true;
    tween(button).to(0.1, { scale: 0 }, { easing: 'sineIn' }).start();
    this.joy = tween(thanks.setScale(0).setPosition(-8, 60))
      .delay(ON_THE_WAY)
      .call(() => {
        playSound(AudioPath.SFX_STAGE_SUCCESS);
        this.npc.leave();
        thanks.active = true;
      })
      .parallel(
        tween(thanks).to(0.2, { scale: 1 }, { easing: 'backOut' }),
        tween(thanks).to(SERVED, { y: 100 }, { easing: 'sineOut' }),
      )
      .start();
  }

  /** `gone` is called when it can be used anew. */
  disappear(delay: number, gone: () => void): void {
    this.isLeaving = true;
    this.exit = tween(this.node)
      .delay(delay)
      .to(WAY.out, { scale: 0 }, { easing: 'sineIn' })
      .call(gone)
      .start();
  }
}
