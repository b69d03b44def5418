import type { BaseItem } from '../board/model/base-item';
import { BoardController } from '../board/model/board-controller';
import { BoardType } from '../board/model/game-board-define';
import type { GameBoardGrid } from '../board/model/game-board-grid';
import { GridChangeSource } from '../board/model/item-define';
import { ItemFactory } from '../board/model/item-factory';
import { takeItem } from '../board/model/move-items';
import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { guarded, type Point, registered } from '../engine';
import { PlayerManager } from '../player/player-manager';
import type { BaseTask, TaskReward } from './base-task';
import { boardOf, stockOf } from './player-items';
import { taskPorts } from './ports';
import { type Gift, rewardKinds } from './reward-kinds';
import type { ItemSource } from './stock';
import type { AllTasks, TaskHandler } from './task-handler';
import { taskHandlers } from './task-handlers';
import {
  TaskEvent,
  type TaskRewardType,
  TaskState,
  TaskType,
  type UpdateTaskView,
} from './task-interface';
import { trackTask } from './track-task';

/** A thing that was handed over. */
export interface TakenItem {
  readonly item: BaseItem | null;
  /** Where it lay; nothing when it came from the warehouse. */
  readonly grid: GameBoardGrid | null;
}

/** What became of an order that was handed over. All that it names has happened already. */
export interface Delivery {
  readonly task: BaseTask;
  readonly boardType: BoardType;
  /** One for each wanted thing, in their order. */
  readonly taken: readonly TakenItem[];
  readonly gifts: readonly Gift[];
  /** Where icons began to fly, in the world. */
  readonly from: Point;
}

/** How the daily tasks of the main-line pass know a delivery. */
const PASS_TASK_ORDER = 3;

/** Has the orders of all kinds: which are open, what they want, and handing them over. */
@registered('TaskManager')
export class TaskManager extends BaseManager implements AllTasks {
  private readonly handlers = new Map<TaskType, TaskHandler>();
  private readonly delivered = new Map<BoardType, number>();
  private stripBoard: BoardType | null = null;

  static get instance(): TaskManager {
    return Entry.require(TaskManager);
  }

  protected override onInit(): void {
    const open = () => this.getNextTasks(BoardType.MAIN);
    for (const name of [EventName.UP_LEVEL, EventName.NEW_MERGE_ITEM]) {
      EventManager.instance.addListener(name, open);
    }
  }

  override onGameStart(): void {
    for (const [key, Handler] of Object.entries(taskHandlers)) {
      const type: TaskType = Number(key);
      const handler = new Handler(type, this);
      this.handlers.set(type, handler);
      handler.initTasks();
    }
  }

  getTaskHandler(type: TaskType): TaskHandler | undefined {
    return this.handlers.get(type);
  }

  // ---- open orders ----

  getAllDoingTasks(board: BoardType): BaseTask[] {
    return this.handlersOf(board).flatMap((handler) => handler.getDoingTasks());
  }

  /** As the strip shows them. */
  getSortAllDoingTasks(board: BoardType): BaseTask[] {
    return this.getAllDoingTasks(board).sort((a, b) => b.getScore() - a.getScore());
  }

  /** An id stands there once for each thing that is wanted. */
  getAllNeedItemIds(board: BoardType): string[] {
    return this.getAllDoingTasks(board).flatMap(({ taskItems }) =>
      taskItems.map(({ goodId }) => goodId),
    );
  }

  /** Opens new orders where there is room for them, and answers which. */
  getNextTasks(board: BoardType): BaseTask[] {
    const next = this.openTasks(board);
    if (next.length > 0) this.onTasksChange(board);
    return next;
  }

  /** Marks what is there of all that is wanted; to be called when items came or went. */
  refreshTasks(boardType: BoardType): void {
    const board = boardOf(boardType);
    if (!board) return;
    const stock = stockOf(board);
    let isChanged = false;
    let hasNewCompleteTask = false;
    for (const task of this.getAllDoingTasks(boardType)) {
      const wasComplete = task.checkTaskComplete();
      for (const [index, source] of stock.find(wantedBy(task)).entries()) {
        const item = task.taskItems[index];
        if (!item || item.isComplete === (source !== undefined)) continue;
        item.isComplete = !item.isComplete;
        isChanged = true;
      }
      hasNewCompleteTask ||= !wasComplete && task.checkTaskComplete();
    }
    if (isChanged)
      EventManager.dispatch(TaskEvent.UpdateTaskView, { boardType, hasNewCompleteTask });
  }

  /** The strip shows this board now. */
  onEnterTaskView(board: BoardType): void {
    if (board === this.stripBoard) return;
    this.stripBoard = board;
    for (const handler of this.handlers.values()) handler.onTaskViewChange(board);
  }

  // ---- handing over ----

  /**
   * Hands an order over in one step: the items go, the rewards come, the next orders open, and the
   * save is asked for. Null, and nothing has changed, when something is missing.
   */
  deliver(task: BaseTask, boardType: BoardType, from: Point): Delivery | null {
    const board = boardOf(boardType);
    const handler = this.handlers.get(task.taskType);
    if (!board || !handler || task.taskState !== TaskState.DoTasking) return null;
    const sources = stockOf(board).find(wantedBy(task));
    if (!sources.every((source) => source !== undefined)) {
      this.refreshTasks(boardType);
      return null;
    }

    guarded('The report of an order', () => trackTask(task));
    const taken = sources.map(takeFrom);
    handler.setTaskComplete(task);
    this.delivered.set(boardType, this.completedTaskCount(boardType) + 1);
    if (task.taskType === TaskType.MainTask) {
      PlayerManager.instance.userData.statisticData.increaseMainTaskCompleteCount();
    }
    const gifts: Gift[] = [];
    for (const reward of this.rewardsOf(task, boardType)) {
      guarded('A reward', () => rewardKinds[reward.type]?.pay(reward, { board, from, gifts }));
    }
    const delivery: Delivery = { task, boardType, taken, gifts, from };
    guarded('Retired things', () => taskPorts.recycleItems(task.configModel));
    EventManager.dispatch(EventName.MAIN_BP_FINISH_TASK, { count: 1, type: PASS_TASK_ORDER });
    EventManager.dispatch(TaskEvent.Delivered, delivery);
    this.openTasks(boardType, task.taskId);
    this.onTasksChange(boardType);
    return delivery;
  }

  completedTaskCount(board = BoardController.curBoardType): number {
    return (board && this.delivered.get(board)) || 0;
  }

  // ---- rewards ----

  /** Those that count on this board now. */
  rewardsOf({ rewardItems }: BaseTask, board: BoardType): TaskReward[] {
    return rewardItems.filter(({ type, count }) => count > 0 && this.rewardCondition(type, board));
  }

  rewardCondition(type: TaskRewardType, board: BoardType): boolean {
    const kind = rewardKinds[type];
    return kind !== undefined && (kind.isValid?.(board) ?? true);
  }

  isRewardHide(type: TaskRewardType): boolean {
    return rewardKinds[type]?.isHidden ?? false;
  }

  private openTasks(board: BoardType, deliveredId?: string): BaseTask[] {
    return this.handlersOf(board).flatMap((handler) => {
      handler.tryRoundGroup();
      return handler.findNextTask(deliveredId);
    });
  }

  private onTasksChange(board: BoardType): void {
    PlayerManager.sync();
    this.refreshTasks(board);
    EventManager.dispatch(TaskEvent.AddTaskItem, board);
  }

  private handlersOf(board: BoardType): TaskHandler[] {
    return [...this.handlers.values()].filter((handler) => handler.isTaskValid(board));
  }
}

const wantedBy = ({ taskItems }: BaseTask): string[] => taskItems.map(({ goodId }) => goodId);

function takeFrom(source: ItemSource): TakenItem {
  if ('grid' in source) {
    const { grid } = source;
    const { item } = grid;
    takeItem(grid, GridChangeSource.TAKE);
    return { item, grid };
  }
  const record = source.slot.itemData;
  source.slot.itemData = null;
  return { item: record && ItemFactory.restoreItem(record), grid: null };
}

declare module '../core/event-name' {
  interface EventPayloads {
    [TaskEvent.UpdateTaskView]: [update: UpdateTaskView];
    [TaskEvent.Delivered]: [delivery: Delivery];
  }
}
