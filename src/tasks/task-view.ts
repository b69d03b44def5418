import { BoardType } from '../board/model/game-board-define';
import { BoardEvent } from '../board/model/item-define';
import { EventName } from '../core/event-name';
import {
  Atlas,
  guarded,
  Node,
  type Point,
  Prefab,
  type Rect,
  random,
  registered,
  ScrollView,
} from '../engine';
import { VibrateType } from '../platform/platform-base';
import { PlatformManager } from '../platform/platform-manager';
import type { UpResModel } from '../player/resource-change';
import { ResourceType } from '../player/resource-type';
import { ChildView } from '../ui';
import type { BaseTask } from './base-task';
import { taskPorts } from './ports';
import { showDelivery } from './show-delivery';
import { SERVED, TaskBottom } from './task-bottom';
import { TaskEvent, type UpdateTaskView } from './task-interface';
import { TaskLeads } from './task-leads';
import { TaskManager } from './task-manager';
import { forgetNeighbours } from './task-npc';
import { WaitingNeighbours } from './waiting-neighbours';

/** Width of a stall, between two of them, and from the ends of the strip. */
const STALL = 224;
const GAP = 14;
const MARGIN = 25;

/** Seconds. A new order may be due by time alone; neighbours look round in turns. */
const LOOK_EVERY = 10;
const LIVE_EVERY = 1.9;

/**
 * The strip of stalls above a board. It compares what is open with what it shows and plays the
 * difference, so an animation that is cut off or never ends leaves nothing behind.
 */
@registered('TaskView')
export class TaskView extends ChildView {
  /** The one on the screen. */
  static seen: TaskView | null = null;

  /** Set before the node is bound. */
  boardType = BoardType.MAIN;

  leads!: TaskLeads;
  /** Something in the strip is the best that the player can do now, and it moves. */
  hasNextStep = false;

  private scroll!: ScrollView;
  private neighbours!: WaitingNeighbours;
  /** In the order of the strip, with those that are on their way out. */
  private stalls: readonly TaskBottom[] = [];
  private readonly pool: TaskBottom[] = [];
  /** Nothing changes its place under a finger. */
  private readonly fingers = new Set<number>();
  private readonly parts = this.needs({
    content: Node,
    task_no_tasks: Node,
    task_bottom: Prefab,
    board: Atlas,
    common: Atlas,
  });

  protected override onInit(): void {
    const { boardType, node, parts } = this;
    this.scroll = node.component(ScrollView);
    this.neighbours = new WaitingNeighbours(`neighbours_${boardType}`);
    this.leads = this.addChildView(new TaskLeads(boardType));
    this.leads.bindNode(parts.content);
    node.on('size-changed', () => this.refresh(false), this);
    node.on('scrolling', this.hideFarStalls, this);
    node.on('capture-start', ({ id }) => this.fingers.add(id), this);
    for (const end of ['capture-end', 'capture-cancel'] as const) {
      node.on(end, ({ id }) => this.letGo(id), this);
    }
    this.listen();
    if (this.isActive()) this.onActive();
    this.refresh(false);
  }

  protected override onActive(): void {
    TaskView.seen = this;
  }

  protected override onInactive(): void {
    if (TaskView.seen === this) TaskView.seen = null;
    this.fingers.clear();
  }

  private listen(): void {
    const refresh = () => this.refresh();
    this.addEventListener(TaskEvent.AddTaskItem, (board: BoardType) => {
      if (board === this.boardType) this.refresh();
    });
    this.addEventListener(TaskEvent.UpdateTaskView, (news: UpdateTaskView) => {
      if (news.boardType !== this.boardType) return;
      this.refresh();
      if (news.hasNewCompleteTask && this.fingers.size === 0) this.scroll.scrollToLeft(0.3);
    });
    this.addEventListener(BoardEvent.UpdateUnclaimedDisplayItem, refresh);
    this.addEventListener(BoardEvent.RecycleItemEvent, refresh);
    this.addEventListener(EventName.UNLOCK_NEW_ROOM_OBJECT, refresh);
    this.addEventListener(EventName.UP_RES, ({ resourceType: type }: UpResModel) => {
      if (type === ResourceType.Star || type === ResourceType.CupStar) this.refresh();
    });
    this.addEventListener(EventName.CHANGE_BOARD_NPC, () => {
      forgetNeighbours();
      this.neighbours.keep([]);
      for (const { npc, task } of this.stalls) void npc.come(this.neighbourFor(task));
    });
    this.loopCall(LOOK_EVERY, LOOK_EVERY, () => {
      if (!this.isActive()) return;
      TaskManager.instance.getNextTasks(this.boardType);
      this.refresh();
    });
    this.loopCall(LIVE_EVERY, LIVE_EVERY, () => this.lookRound());
  }

  /** The board's screen is shown. */
  onOpen(): void {
    TaskManager.instance.onEnterTaskView(this.boardType);
    TaskManager.instance.getNextTasks(this.boardType);
    this.refresh(false);
  }

  // ---- handing over ----

  /** The stall's order, if all of it is there. */
  deliver(stall: TaskBottom): void {
    if (stall.isLeaving) return;
    const { rewardPoint } = stall;
    stall.isLeaving = true;
    const delivery = TaskManager.instance.deliver(stall.task, this.boardType, rewardPoint);
    if (!delivery) {
      stall.isLeaving = false;
      this.refresh();
      return;
    }
    guarded('Showing a delivery', () => {
      PlatformManager.instance.platform?.vibrate(VibrateType.Medium);
      stall.thank();
      showDelivery(delivery, stall, this.getUnclaimedBtnWorldPos());
    });
    this.dismiss(stall, SERVED);
  }

  // ---- what stands in the strip ----

  /** Brings the strip in line with the open orders; at once if it isn't to be seen. */
  refresh(isLively = true): void {
    const { leads } = this;
    if (!isLively) this.putAway(this.stalls.filter((stall) => stall.isLeaving));
    // A new button takes neither the eye nor the room of a neighbour who is being served.
    leads.updateView(isLively, !this.isBusy);
    if (this.fingers.size === 0) this.arrange(isLively);
    const staying = this.stalls.filter((stall) => !stall.isLeaving);
    for (const stall of staying) stall.updateView(isLively);

    // The next best step moves, and nothing else.
    const ready = staying.find(({ task }) => task.checkTaskComplete());
    for (const stall of staying) stall.isNext = stall === ready;
    this.hasNextStep = leads.pointOut(!ready) || ready !== undefined;
  }

  /** Somebody is on the way out. */
  private get isBusy(): boolean {
    return this.stalls.some(({ isLeaving }) => isLeaving);
  }

  private arrange(isLively: boolean): void {
    const tasks = TaskManager.instance.getSortAllDoingTasks(this.boardType);
    this.neighbours.keep(tasks.map(({ markStr }) => markStr));
    for (const stall of this.stalls) {
      if (!stall.isLeaving && !tasks.includes(stall.task)) this.dismiss(stall, 0);
    }
    this.stalls = this.lineUp(tasks, isLively);
    this.parts.task_no_tasks.active = this.stalls.length === 0;
    this.place(isLively);
  }

  /** Whoever is on the way out keeps the place; new neighbours come when they are gone. */
  private lineUp(tasks: readonly BaseTask[], isLively: boolean): TaskBottom[] {
    const { isBusy } = this;
    const staying = tasks.flatMap((task) => {
      return this.stallOf(task) ?? (isBusy ? [] : this.open(task, isLively));
    });
    const line = [...staying];
    for (const [index, stall] of this.stalls.entries()) {
      if (stall.isLeaving) line.splice(index, 0, stall);
    }
    return line;
  }

  private open(task: BaseTask, isLively: boolean): TaskBottom {
    const stall = this.pool.pop() ?? this.build();
    this.parts.content.addChild(stall.node);
    stall.node.x = -STALL;
    stall.take(task, this.boardType, this.neighbourFor(task));
    // So that the next one knows who is here.
    this.stalls = [...this.stalls, stall];
    if (isLively) stall.appear();
    return stall;
  }

  private build(): TaskBottom {
    const touch = {
      deliver: (one: TaskBottom) => this.deliver(one),
      explain: (itemId: string) => taskPorts.explainItem(itemId),
    };
    const stall = this.addChildView(new TaskBottom(this.parts, touch, this.stalls.length));
    stall.bindNode(this.parts.task_bottom.instantiate());
    return stall;
  }

  private dismiss(stall: TaskBottom, delay: number): void {
    stall.disappear(delay, () => {
      this.putAway([stall]);
      this.refresh();
    });
  }

  private putAway(gone: readonly TaskBottom[]): void {
    this.stalls = this.stalls.filter((stall) => !gone.includes(stall));
    for (const { node } of gone) node.removeFromParent();
    this.pool.push(...gone);
  }

  private neighbourFor({ markStr }: BaseTask): string {
    const present = this.stalls.map(({ npc }) => npc.name);
    return this.neighbours.nameFor(markStr, present);
  }

  // ---- places ----

  /** Few stalls stand in the middle, many can be scrolled. */
  private place(isLively: boolean): void {
    const { scroll, stalls, parts } = this;
    const left = this.leads.place(MARGIN);
    const total = left + stalls.length * (STALL + GAP) - GAP + MARGIN;
    const room = Math.max(0, scroll.window.width - total);
    parts.content.width = total + room;
    for (const [index, stall] of stalls.entries()) {
      const x = left + room / 2 + index * (STALL + GAP) + STALL / 2;
      // A new one comes where it belongs.
      stall.moveTo(x, isLively && stall.node.x > 0);
    }
    this.hideFarStalls();
  }

  private hideFarStalls(): void {
    const { offset, window } = this.scroll;
    for (const stall of this.stalls) {
      stall.node.active = stall.isWithin(offset.x - STALL, offset.x + window.width + STALL);
    }
  }

  private letGo(finger: number): void {
    this.fingers.delete(finger);
    if (this.fingers.size === 0) this.delayCall(0, () => this.refresh());
  }

  private lookRound(): void {
    const seen = this.stalls.filter((stall) => stall.node.active && !stall.isLeaving);
    seen[random.between(0, seen.length - 1)]?.npc.stay();
  }

  // ---- for guides ----

  stallOf(task: BaseTask): TaskBottom | undefined {
    return this.stalls.find((stall) => stall.task === task && !stall.isLeaving);
  }

  /** The stall that a player sees first. */
  get firstStall(): TaskBottom | null {
    return this.stalls.find(({ isLeaving }) => !isLeaving) ?? null;
  }

  noviceCompleteFirstTask(): void {
    if (this.firstStall) this.deliver(this.firstStall);
  }
  getFirstTaskWorldRect(): Rect | null {
    return this.firstStall?.node.worldBounds ?? null;
  }
  getMagicViewWorldRect(): Rect {
    return this.leads.magicView.node.worldBounds;
  }
  getUnclaimedBtnWorldPos(): Point {
    return this.leads.unclaimedBtn.node.worldPosition;
  }
}
