import type { BaseItem } from '../board/model/base-item';
import { announceChangeAndDiscoveries } from '../board/model/board-change';
import { BoardController } from '../board/model/board-controller';
import { BoardType } from '../board/model/game-board-define';
import type { GameBoardGrid } from '../board/model/game-board-grid';
import { GridChangeSource } from '../board/model/item-define';
import { removeItemsAndNotify } from '../board/model/move-items';
import { boardHooks } from '../board/model/ports';
import { ProduceItem } from '../board/model/produce-item';
import { retireChainsForGood } from '../board/model/retire-chains';
import { wareHouse } from '../board/model/ware-house';
import { countAsPlay } from '../core/acts';
import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { callSafely, type Point, registered, timers } from '../engine';
import { PlayerManager } from '../player/player-manager';
import { TaskDetailType } from '../player/resource-type';
import type { BaseTask, TaskReward } from './base-task';
import { deliveryFlowOf } from './delivery-flows';
import { boardOf, stockWithWarehouse } from './player-items';
import { type Gift, type Payment, rewardKinds } from './reward-kinds';
import type { ItemPlace } from './stock';
import type { AllTasks, TaskHandler } from './task-handler';
import { taskHandlers } from './task-handlers';
import {
  TaskEvent,
  type TaskRewardType,
  TaskState,
  TaskType,
  type UpdateTaskView,
} from './task-interface';
import { trackDeliveredTask } from './track-task';

/** An item that the player has delivered. */
export interface TakenItem {
  readonly item: BaseItem | null;
  /** The cell that the item was taken from; null if it came from the warehouse. */
  readonly grid: GameBoardGrid | null;
}

/** The result of a delivery. The player's record already contains all of it. */
export interface Delivery {
  readonly task: BaseTask;
  readonly boardType: BoardType;
  /** The delivered items, in the sequence in which the order wants them. */
  readonly taken: readonly TakenItem[];
  readonly gifts: readonly Gift[];
  /** Screen position where the reward icons start to fly. */
  readonly from: Point;
}

/** Seconds between two checks for new orders, because some open only after a certain time. */
const CHECK_INTERVAL = 10;

const currentBoard = (): BoardType => BoardController.curBoardType ?? BoardType.MAIN;

/**
 * Manages the orders of all types: which are open, which items they want, and what a delivery does.
 */
@registered('TaskManager')
export class TaskManager extends BaseManager implements AllTasks {
  private readonly handlers = new Map<TaskType, TaskHandler>();
  private readonly delivered = new Map<BoardType, number>();
  private stripBoard: BoardType | null = null;

  static get instance(): TaskManager {
    return Entry.require(TaskManager);
  }

  protected override onInit(): void {
    const events = EventManager.instance;
    for (const name of [EventName.UP_LEVEL, EventName.NEW_MERGE_ITEM]) {
      events.addListener(name, () => this.openNewTasks());
    }
    events.addListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, () => {
      this.openTasks(BoardType.MAIN, (kind) => kind === TaskType.RosePassTask);
      for (const board of BoardController.boardDatas.keys()) this.saveAndRefreshTasks(board);
    });
    const loop = timers.loop(CHECK_INTERVAL, CHECK_INTERVAL, () => {
      if (BoardController.inBoard) this.autoOpenTasks(currentBoard());
    });
    this.scope.defer(() => timers.cancel(loop));
    // The producer is empty now. If all open orders have to wait until it has refilled, another
    // order may open.
    this.scope.add(boardHooks.produced, ({ boardType }, { source }) => {
      if (source instanceof ProduceItem && source.isWaitingForRefill) this.autoOpenTasks(boardType);
    });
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
    const tasks: BaseTask[] = [];
    for (const handler of this.handlersOf(board)) tasks.push(...handler.getDoingTasksOn(board));
    return tasks;
  }

  /** Returns the open orders as the strip sorts them. */
  getSortAllDoingTasks(board = currentBoard()): BaseTask[] {
    return this.getAllDoingTasks(board).sort((a, b) => b.getScore() - a.getScore());
  }

  /** Returns an id for each wanted item. If an item is wanted twice, its id occurs twice. */
  getAllNeedItemIds(board: BoardType): string[] {
    return this.getAllDoingTasks(board).flatMap(wantedBy);
  }

  /** Called when the player opens a board. Opens new orders, if any are due. */
  onEnterTaskView(openedBoard: BoardType): void {
    if (openedBoard !== this.stripBoard) {
      this.stripBoard = openedBoard;
      for (const handler of this.handlers.values()) handler.onTaskViewChange(openedBoard);
    }
    this.autoOpenTasks(openedBoard);
    this.refreshTasks(openedBoard);
  }

  /** Opens new orders of one type, or of all types, if there is room for them. */
  openNewTasks(type?: TaskType, board = currentBoard()): void {
    const next = this.openTasks(board, (kind) => type === undefined || kind === type);
    if (next.length > 0) this.saveAndRefreshTasks(board);
  }

  /** Does the same as `openNewTasks`, but only for types whose orders open without a delivery. */
  autoOpenTasks(board: BoardType): void {
    const next = this.openTasks(board, (kind) => deliveryFlowOf(kind).opensAutomatically);
    if (next.length > 0) this.saveAndRefreshTasks(board);
  }

  /** Marks which of the wanted items the player has. Call this whenever items come or go. */
  refreshTasks(boardType: BoardType): void {
    const board = boardOf(boardType);
    if (!board) return;
    const stock = stockWithWarehouse(board);
    let isChanged = false;
    let hasNewCompleteTask = false;
    for (const task of this.getAllDoingTasks(boardType)) {
      const wasComplete = task.checkTaskComplete();
      for (const [index, place] of stock.findPlaces(wantedBy(task)).entries()) {
        const item = task.taskItems[index];
        if (!item || item.isComplete === (place !== undefined)) continue;
        item.isComplete = !item.isComplete;
        isChanged = true;
      }
      hasNewCompleteTask ||= !wasComplete && task.checkTaskComplete();
    }
    if (isChanged) this.updateTaskView(hasNewCompleteTask, boardType);
  }

  /** Asks the strip to show the current state of the orders. */
  updateTaskView(hasNewCompleteTask = false, boardType = currentBoard()): void {
    EventManager.dispatch(TaskEvent.UpdateTaskView, { boardType, hasNewCompleteTask });
  }

  // ---- how an order ends ----

  /**
   * Returns the items that a delivery would take out of the warehouse. Returns none if the order
   * can't be delivered now.
   */
  warehouseItemsToDeliver(task: BaseTask, board: BoardType): string[] {
    return storedIn(this.findItemsToDeliver(task, board) ?? []);
  }

  /**
   * Delivers an order in one step: takes the items, pays the rewards, opens the next orders and
   * asks for a save. Returns null and changes nothing if the order can't be delivered, or if the
   * warehouse would lose items that aren't in `fromWarehouse`.
   */
  deliver(
    task: BaseTask,
    boardType: BoardType,
    from: Point,
    fromWarehouse: readonly string[] = [],
  ): Delivery | null {
    const board = boardOf(boardType);
    const places = this.findItemsToDeliver(task, boardType);
    if (!board || !places || !areAllowed(storedIn(places), fromWarehouse)) {
      this.refreshTasks(boardType);
      return null;
    }

    callSafely('Reporting a delivery to the analytics', () => {
      trackDeliveredTask(task);
      task.trackDelivery();
    });
    const taken = takeFrom(places);
    this.endTask(task);
    this.countDelivery(task, boardType);
    const gifts = this.takeTaskCompleteRewards(task, { board, from, given: [] });
    const delivery: Delivery = { task, boardType, taken, gifts, from };
    callSafely('Removing items that no order needs any more', () =>
      retireChainsForGood(task.chainsRetiredByDelivery),
    );
    EventManager.dispatch(EventName.MAIN_BP_FINISH_TASK, { count: 1, type: TaskDetailType.OREDER });
    EventManager.dispatch(TaskEvent.Delivered, delivery);
    this.openSuccessors(task, boardType);
    this.saveAndRefreshTasks(boardType);
    announceChangeAndDiscoveries(board);
    return delivery;
  }

  hasReplacementFor(task: BaseTask): boolean {
    return this.handlers.get(task.taskType)?.hasReplacementFor(task) ?? false;
  }

  /**
   * Ends an order without a reward and opens the next one. Returns false if the order wasn't open.
   */
  replaceTask(task: BaseTask, board: BoardType): boolean {
    if (task.taskState !== TaskState.DoTasking) return false;
    countAsPlay();
    this.endTask(task);
    EventManager.dispatch(TaskEvent.Replaced, task);
    this.openSuccessors(task, board);
    this.saveAndRefreshTasks(board);
    return true;
  }

  /**
   * Ends an order whose time has run out. There is no reward, and no new order opens. Returns false
   * if the order wasn't open.
   */
  expireTask(task: BaseTask, board: BoardType): boolean {
    if (task.taskState !== TaskState.DoTasking) return false;
    this.endTask(task);
    this.saveAndRefreshTasks(board);
    return true;
  }

  deliveriesSinceAppStart(board: BoardType): number {
    return this.delivered.get(board) ?? 0;
  }

  // ---- rewards ----

  /** Returns an order's rewards, without those that can't be paid on this board now. */
  payableRewardsOf({ rewardItems }: BaseTask, board: BoardType): TaskReward[] {
    return rewardItems
      .filter(({ type, count }) => count > 0 && this.rewardCondition(type, board))
      .map((reward) => ({ goodId: rewardKinds[reward.type]?.itemId?.(), ...reward }));
  }

  /** Whether rewards of this type are paid on this board now. */
  rewardCondition(type: TaskRewardType, board: BoardType): boolean {
    const kind = rewardKinds[type];
    return kind !== undefined && (kind.isValid?.(board) ?? true);
  }

  isRewardHide(type: TaskRewardType): boolean {
    return rewardKinds[type]?.isHidden ?? false;
  }

  // ---- steps of a delivery ----

  /**
   * Returns the places of all wanted items. Returns null if one is missing, or if the order isn't
   * open on this board or is on hold.
   */
  private findItemsToDeliver(task: BaseTask, boardType: BoardType): ItemPlace[] | null {
    const board = boardOf(boardType);
    if (!board || task.isOnHold || !this.getAllDoingTasks(boardType).includes(task)) return null;
    const places = stockWithWarehouse(board).findPlaces(wantedBy(task));
    return places.every((place) => place !== undefined) ? places : null;
  }

  private endTask(task: BaseTask): void {
    this.handlers.get(task.taskType)?.setTaskComplete(task);
  }

  private countDelivery({ taskType }: BaseTask, board: BoardType): void {
    this.delivered.set(board, this.deliveriesSinceAppStart(board) + 1);
    if (taskType === TaskType.MainTask) {
      PlayerManager.instance.userData.statisticData.increaseMainTaskCompleteCount();
    }
  }

  /** Pays the rewards of an order. Returns the items among them. */
  private takeTaskCompleteRewards(task: BaseTask, payment: Payment): Gift[] {
    for (const reward of this.payableRewardsOf(task, payment.board.boardType)) {
      callSafely('Paying a reward', () => rewardKinds[reward.type]?.pay(reward, payment));
    }
    return payment.given;
  }

  private openSuccessors({ taskType, taskId }: BaseTask, board: BoardType): void {
    const { next } = deliveryFlowOf(taskType);
    const isAsked = (kind: TaskType) =>
      next === 'all kinds' || (next === 'own kind' && kind === taskType);
    this.openTasks(board, isAsked, taskId);
  }

  private openTasks(
    board: BoardType,
    isAsked: (kind: TaskType) => boolean,
    deliveredId?: string,
  ): BaseTask[] {
    const next: BaseTask[] = [];
    for (const handler of this.handlersOf(board)) {
      if (!isAsked(handler.taskType)) continue;
      callSafely(`Opening orders of kind ${handler.taskType}`, () => {
        handler.tryRoundGroup();
        next.push(...handler.openNewTasks(deliveredId, board));
      });
    }
    return next;
  }

  private saveAndRefreshTasks(board: BoardType): void {
    PlayerManager.sync();
    this.refreshTasks(board);
    EventManager.dispatch(TaskEvent.AddTaskItem, board);
  }

  private handlersOf(board: BoardType): TaskHandler[] {
    return [...this.handlers.values()].filter((handler) => handler.isTaskValid(board));
  }
}

const storedIn = (places: readonly ItemPlace[]): string[] =>
  places.flatMap((place) => ('slot' in place ? place.itemId : []));

/** Whether `allowed` contains each id at least as often as `ids` does. */
const areAllowed = (ids: readonly string[], allowed: readonly string[]): boolean =>
  ids.every((id) => countOf(id, ids) <= countOf(id, allowed));

const countOf = (id: string, ids: readonly string[]): number =>
  ids.filter((other) => other === id).length;

const wantedBy = ({ taskItems }: BaseTask): string[] => taskItems.map(({ goodId }) => goodId);

function takeFrom(places: readonly ItemPlace[]): TakenItem[] {
  const taken = places.map((place) =>
    'grid' in place
      ? { item: place.grid.item, grid: place.grid }
      : { item: wareHouse.deleteItem(place.slot), grid: null },
  );
  removeItemsAndNotify(
    taken.flatMap(({ grid }) => grid ?? []),
    GridChangeSource.TAKE,
  );
  return taken;
}

declare module '../core/event-name' {
  interface EventPayloads {
    [TaskEvent.UpdateTaskView]: [update: UpdateTaskView];
    [TaskEvent.UpdateTaskSaleTag]: [];
    [TaskEvent.Replaced]: [task: BaseTask];
    [TaskEvent.Delivered]: [delivery: Delivery];
  }
}
