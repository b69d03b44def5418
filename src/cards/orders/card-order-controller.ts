import { BoardController } from '../../board/model/board-controller';
import { BoardType } from '../../board/model/game-board-define';
import { tunables } from '../../config/tunables';
import { byItself } from '../../core/acts';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { registered } from '../../engine';
import { RewardAdSpot } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { watchVideo } from '../../platform/ads/watch-video';
import { pay } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerPorts } from '../../player/ports';
import { ResourceType } from '../../player/resource-type';
import { SwapPause } from '../../tasks/swap-pause';
import { TaskEvent, TaskState, TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import type { MainCardTask, MatchCardTask } from './card-tasks';
import { MatchCardTaskHandler } from './match-card-task-handler';

const COUNT_KEY = 'main_card_task_refresh_count';

/** What a player can do with a card order besides delivering it: swap it, keep it, give it up. */
@registered('CardOrderController')
export class CardOrderController extends BaseController {
  private readonly pause = new SwapPause(
    this.scope,
    () => tunables.cardOrderVideoPause,
    () => EventManager.dispatch(TaskEvent.MainCardTaskAdRefresh),
  );

  static get instance(): CardOrderController {
    return Entry.require(CardOrderController);
  }

  // ---- the main album's orders ----

  canShowMainCardAd(task: MainCardTask): boolean {
    const hasVideo = GameAdManager.instance.getHasVideoByAdSpot(RewardAdSpot.MainCardTaskRefresh);
    return this.pause.isOver && hasVideo && TaskManager.instance.canReplace(task);
  }

  /** Returns whether the video was seen, or paid for by a coupon or a card. */
  async refreshByVideo(task: MainCardTask): Promise<boolean> {
    // While the video plays, its event can end, or the player can complete it.
    const isOfUse = () => task.taskState === TaskState.DoTasking && !task.checkTaskComplete();
    if (!isOfUse() || !this.canShowMainCardAd(task)) return false;
    const refresh = () => this.refreshMainCardTask(task);
    return watchVideo(RewardAdSpot.MainCardTaskRefresh, refresh, { takesCoupon: true, isOfUse });
  }

  private refreshMainCardTask(task: MainCardTask): void {
    TaskManager.instance.replaceTask(task, task.boardType);
    this.pause.begin();
    EventManager.dispatch(TaskEvent.MainCardTaskAdRefresh);
    const count = PlayerPrefs.getInt(COUNT_KEY, 0) + 1;
    PlayerPrefs.setInt(COUNT_KEY, count);
    playerPorts.report('main_card_task_refresh', { task_id: task.taskId, refresh_num: count });
  }

  // ---- the season's orders ----

  /** Those of all boards whose time has run out. */
  get overdueOrders(): MatchCardTask[] {
    const { season } = this;
    const late = season?.findTimeoutTasks() ?? [];
    return late.filter(({ boardType }) => season?.isTaskValid(boardType));
  }

  /**
   * The first on the current board for which something is missing: it stays until the player keeps or
   * drops it. The others can still be delivered.
   */
  get orderToDecide(): MatchCardTask | undefined {
    const board = BoardController.curBoardType ?? BoardType.MAIN;
    return this.overdueOrders.find((task) => task.boardType === board && !task.checkTaskComplete());
  }

  /** Seconds that `keep` grants. */
  secondsToKeep(task: MatchCardTask): number {
    return this.season?.secondsFor(task) ?? 0;
  }

  /** Returns whether it was paid for. */
  keepOrder(task: MatchCardTask): boolean {
    if (task !== this.orderToDecide || !pay(ResourceType.Diamond, task.keepConsume)) return false;
    this.season?.startClock(task);
    PlayerManager.sync();
    TaskManager.instance.updateTaskView();
    return true;
  }

  /** No play: the question comes by itself, and has no other answer that is free. */
  giveUpOrder(task: MatchCardTask): void {
    byItself(() => TaskManager.instance.replaceTask(task, task.boardType));
  }

  cleanMatchCardTask(): void {
    const tasks = this.season?.getDoingTasks() ?? [];
    if (tasks.length === 0) return;
    this.season?.clearDoingTasks(tasks);
    PlayerManager.sync();
    for (const board of new Set(tasks.map(({ boardType }) => boardType))) {
      EventManager.dispatch(TaskEvent.AddTaskItem, board);
    }
  }

  private get season(): MatchCardTaskHandler | undefined {
    const handler = TaskManager.instance.getTaskHandler(TaskType.MatchCardTask);
    return handler instanceof MatchCardTaskHandler ? handler : undefined;
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [TaskEvent.MainCardTaskAdRefresh]: [];
  }
}
