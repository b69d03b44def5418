import { BoardController } from '../../board/model/board-controller';
import { BoardType } from '../../board/model/game-board-define';
import { tunables } from '../../config/tunables';
import { withoutCountingAsPlay } from '../../core/acts';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { registered } from '../../engine';
import { RewardAdSpot } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { earnByVideoOrCoupon } from '../../platform/ads/watch-video';
import { payOrExplain } from '../../player/pay';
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

/**
 * What a player can do with a card order besides delivering it: replace it, pay to keep it, or give
 * it up.
 */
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

  /** Whether the player can replace the order now by watching a video. */
  canShowMainCardAd(orderToReplace: MainCardTask): boolean {
    const hasVideo = GameAdManager.instance.getHasVideoByAdSpot(RewardAdSpot.MainCardTaskRefresh);
    return this.pause.isOver && hasVideo && TaskManager.instance.hasReplacementFor(orderToReplace);
  }

  /**
   * Replaces the order after a video, and returns whether that happened. The player can also use a
   * video coupon or a skip-ad card instead of watching the video.
   */
  async replaceOrderByVideo(task: MainCardTask): Promise<boolean> {
    // While the video loads or plays, the order's event can end, or the player can complete the
    // order.
    const isStillUseful = () => task.taskState === TaskState.DoTasking && !task.checkTaskComplete();
    if (!isStillUseful() || !this.canShowMainCardAd(task)) return false;
    const refresh = () => this.refreshMainCardTask(task);
    return earnByVideoOrCoupon(RewardAdSpot.MainCardTaskRefresh, refresh, {
      takesCoupon: true,
      isStillUseful,
    });
  }

  /** Replaces the order, and begins the pause until the player can replace another one. */
  private refreshMainCardTask(replaced: MainCardTask): void {
    TaskManager.instance.replaceTask(replaced, replaced.boardType);
    this.pause.begin();
    EventManager.dispatch(TaskEvent.MainCardTaskAdRefresh);
    const count = PlayerPrefs.getInt(COUNT_KEY, 0) + 1;
    PlayerPrefs.setInt(COUNT_KEY, count);
    playerPorts.report('main_card_task_refresh', { task_id: replaced.taskId, refresh_num: count });
  }

  // ---- the season's orders ----

  /** The season's orders whose time has run out, on all boards. */
  get overdueOrders(): MatchCardTask[] {
    const { seasonTaskHandler } = this;
    const late = seasonTaskHandler?.findTimeoutTasks() ?? [];
    return late.filter(({ boardType }) => seasonTaskHandler?.isTaskValid(boardType));
  }

  /**
   * The overdue orders on the current board that still lack items. The player must decide for each
   * whether to keep it or give it up. Overdue orders with all items can still be delivered.
   */
  get undecidedOverdueOrders(): MatchCardTask[] {
    const board = BoardController.curBoardType ?? BoardType.MAIN;
    return this.overdueOrders.filter(
      (task) => task.boardType === board && !task.checkTaskComplete(),
    );
  }

  /** Returns for how many seconds the order stays open if the player pays to keep it now. */
  secondsIfKeptNow(task: MatchCardTask): number {
    return this.seasonTaskHandler?.secondsIfStartedNow(task) ?? 0;
  }

  /** Pays diamonds to keep an overdue order. Returns whether they were paid. */
  payToKeepOrder(task: MatchCardTask): boolean {
    if (
      !this.undecidedOverdueOrders.includes(task) ||
      !payOrExplain(ResourceType.Diamond, task.keepConsume)
    )
      return false;
    this.seasonTaskHandler?.startTimeLimit(task);
    PlayerManager.sync();
    TaskManager.instance.updateTaskView();
    return true;
  }

  /**
   * Replaces an overdue order. This isn't counted as something that the player did, because the
   * window that asks about the order opens without a tap, and replacing is the only free choice
   * there.
   */
  replaceOverdueOrder(task: MatchCardTask): void {
    withoutCountingAsPlay(() => TaskManager.instance.replaceTask(task, task.boardType));
  }

  /** Removes the season's open orders from all boards. */
  cleanMatchCardTask(): void {
    const tasks = this.seasonTaskHandler?.getDoingTasks() ?? [];
    if (tasks.length === 0) return;
    this.seasonTaskHandler?.clearDoingTasks(tasks);
    PlayerManager.sync();
    for (const board of new Set(tasks.map(({ boardType }) => boardType))) {
      EventManager.dispatch(TaskEvent.AddTaskItem, board);
    }
  }

  private get seasonTaskHandler(): MatchCardTaskHandler | undefined {
    const handler = TaskManager.instance.getTaskHandler(TaskType.MatchCardTask);
    return handler instanceof MatchCardTaskHandler ? handler : undefined;
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [TaskEvent.MainCardTaskAdRefresh]: [];
  }
}
