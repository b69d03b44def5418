import { ROSE_ORDER_SWAP_PAUSE } from '../../../content/tables/tunables';
import { BoardType } from '../../board/model/game-board-define';
import { tunables } from '../../config/tunables';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { registered } from '../../engine';
import { RewardAdSpot } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { earnByVideoOrCoupon } from '../../platform/ads/watch-video';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerPorts } from '../../player/ports';
import { ResourceType } from '../../player/resource-type';
import type { BaseTask } from '../../tasks/base-task';
import { SwapPause } from '../../tasks/swap-pause';
import { TaskEvent, TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';

const COUNT_KEY = 'rose_pass_task_refresh_count';

/** Lets the player replace the rose order with the next one by watching a video. */
@registered('RoseOrderController')
export class RoseOrderController extends BaseController {
  private readonly pause = new SwapPause(
    this.scope,
    () => ROSE_ORDER_SWAP_PAUSE,
    () => EventManager.dispatch(TaskEvent.RosePassAdRefresh),
  );

  static get instance(): RoseOrderController {
    return Entry.require(RoseOrderController);
  }

  get order(): BaseTask | undefined {
    return TaskManager.instance
      .getAllDoingTasks(BoardType.MAIN)
      .find(({ taskType }) => taskType === TaskType.RosePassTask);
  }

  /** Whether the player can now replace the order by watching a video. */
  canShowRosePassAd(): boolean {
    const { order } = this;
    const skipped = PlayerManager.instance.userResData.dailyTaskMaxAdSkipNumber;
    const hasVideo = GameAdManager.instance.getHasVideoByAdSpot(RewardAdSpot.RosePassTaskRefresh);
    const isDue = this.pause.isOver && hasVideo && skipped < tunables.roseOrderVideos;
    return isDue && order !== undefined && TaskManager.instance.hasReplacementFor(order);
  }

  /**
   * Replaces the order after a video, and returns whether that happened. The player can also use a
   * video coupon or a skip-ad card instead of watching the video.
   */
  async onRosePassTaskAdBtnClick(): Promise<boolean> {
    const { order } = this;
    if (!order || !this.canShowRosePassAd()) return false;
    const refresh = () => {
      this.pause.begin();
      this.refreshRosePassTask(order);
    };
    // While the video loaded or played, the pass may have closed, or the player may have completed
    // the order.
    const isStillUseful = () => this.order === order && !order.checkTaskComplete();
    return earnByVideoOrCoupon(RewardAdSpot.RosePassTaskRefresh, refresh, {
      takesCoupon: true,
      isStillUseful,
    });
  }

  private refreshRosePassTask(order: BaseTask): void {
    const count = PlayerPrefs.getInt(COUNT_KEY, 0) + 1;
    PlayerPrefs.setInt(COUNT_KEY, count);
    playerPorts.report('rose_pass_task_refresh', {
      task_id: order.taskId,
      refresh_num: count,
      current_value: PlayerManager.instance.userResData.getResourceByType(ResourceType.Rose),
    });
    TaskManager.instance.replaceTask(order, BoardType.MAIN);
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [TaskEvent.RosePassAdRefresh]: [];
  }
}
