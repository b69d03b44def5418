import type { SavedRunId } from '../../activities/activity-controller';
import { canEnterOrExplain } from '../../activities/entrances/enter-activity';
import { RunFlag } from '../../activities/run-flag';
import { BoardType } from '../../board/model/game-board-define';
import { clearCardOrders } from '../../cards/orders/card-task-handler';
import { tunables } from '../../config/tunables';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { EventController } from '../common/event-controller';
import { untappedRewards } from '../common/untapped-rewards';
import { ChefData } from './chef-data';
import { machinesOn } from './machine';
import { chefHooks } from './ports';

/**
 * Decides who may enter the chef's kitchen and when, and sets the kitchen up again for each run.
 */
@registered('ChefController')
export class ChefController extends EventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_CHEF;
  protected override readonly sounds = ['remote/-audio/chef'];
  /**
   * Whether the player has been in the kitchen during this run. Still known on the day after, when
   * the kitchen and its record are gone.
   */
  readonly tookPart = new RunFlag('chef_took_part', () => this);

  static get instance(): ChefController {
    return Entry.require(ChefController);
  }

  get userChefData(): ChefData {
    return PlayerManager.instance.userData.getArea(ChefData);
  }
  get activityId(): SavedRunId {
    return this.userChefData.activityId;
  }

  override get playLevel(): number {
    return tunables.chefLevel;
  }
  /**
   * Whether the player's level is high enough to see the kitchen's button. Playing needs
   * `playLevel`.
   */
  get levelCanShow(): boolean {
    return PlayerManager.instance.userData.level >= tunables.chefShowLevel;
  }
  /**
   * Unlike other events, the kitchen is also open where the game takes no payments. Only its pass
   * is missing there.
   */
  protected override get isAvailableToPlayer(): boolean {
    return this.levelCanPlay;
  }

  canPlay(): boolean {
    return this.isActivityOpen && this.userChefData.board !== undefined;
  }

  /**
   * Whether the kitchen's button is shown. To announce the event, it already appears before play
   * opens, and for players whose level is still a little too low.
   */
  canShowBoard(): boolean {
    const { activity } = this;
    if (!activity?.isOnline() || activity.isOnlineButClose()) return false;
    return SDKManager.Pay.hasPay && this.levelCanShow;
  }

  /**
   * Returns whether the player may enter the kitchen. If not, a tip says why. If the server lists
   * no run at all, this returns true, although `canPlay()` is false.
   */
  checkCanPlayAndShowTipsIfNot(): boolean {
    return !this.activity || canEnterOrExplain(this.activity, this.playLevel);
  }

  /** Records that the player has been in the kitchen during this run. */
  tryParticipateIn(): void {
    const { userChefData: data } = this;
    if (data.hadParticipated() || !data.board) return;
    data.participatedIn = true;
    this.tookPart.isSet = true;
  }

  protected beginRun(activityId: string): void {
    this.clearChefTask();
    this.userChefData.reset(activityId);
  }

  protected wrapUpRun(): void {
    chefHooks.closing.emit();
    const { board, unclaimedItemData: box } = this.userChefData;
    const dishes = (board ? machinesOn(board) : []).map(({ data }) => ({
      itemId: data.targetItem,
      count: 1,
    }));
    const rewards = board ? untappedRewards(board, [...box.datas, ...dishes]) : [];
    this.clearChefTask();
    this.userChefData.reset();
    this.payAndShow(rewards, GetType.UseProp);
  }

  /** Removes all orders of the kitchen, including card orders, together with their saved data. */
  private clearChefTask(): void {
    const { taskData } = PlayerManager.instance.userData;
    for (const type of [TaskType.ChefTask, TaskType.ChefSmartTask]) {
      TaskManager.instance.getTaskHandler(type)?.resetTasks();
      taskData.getNormalTaskData().clearWithType(type);
    }
    clearCardOrders(BoardType.CHEF);
    taskData.getBoardTaskData(BoardType.CHEF).clear();
  }
}
