import type { BoardType } from '../../board/model/game-board-define';
import { ItemHelper } from '../../board/model/item-helper';
import { tunables } from '../../config/tunables';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import type { pbMsg } from '../../protocol/messages';
import { RoomInfoProvider } from '../../rooms/model/room-info-provider';
import { BaseTask, timedOrderPriority } from '../../tasks/base-task';
import type { Makeable } from '../../tasks/makeable-items';

/** An order that pays a card box. */
abstract class CardTask<
  Row extends pbMsg.MainCardBoxTask | pbMsg.LimitCardBoxTask,
> extends BaseTask<Row> {
  constructor(
    row: Row,
    readonly boardType: BoardType,
  ) {
    super(row);
  }

  /**
   * Whether the player's level is high enough, and the player has already found the required items
   * and can make the ordered ones.
   */
  canBeOffered(makeable: Makeable): boolean {
    const { Levelunlockid, unlockItems, taskItems } = this.configModel;
    return (
      PlayerManager.instance.userData.level >= Levelunlockid &&
      unlockItems.every(
        (id) => Number(id) === 0 || ItemHelper.isItemOrSameLineHigherItemUnlocked(id),
      ) &&
      taskItems.every((id) => makeable.ownsOrCanProduce(id))
    );
  }

  protected override get starsPerWorkshopPoint(): number {
    return tunables.cardStarsPerWorkshopPoint;
  }
}

/** An order that pays a box of the main album. */
export class MainCardTask extends CardTask<pbMsg.MainCardBoxTask> {
  /**
   * Number of the group to which the order belongs, or 0 if it has no group. One order of each
   * group is always open.
   */
  get groupId(): number {
    return this.configModel.taskgroup;
  }

  override trackDelivery(): void {
    playerPorts.report('main_card_task', { task_id: this.taskId });
  }

  /**
   * When all rooms are furnished, stars are of little use. Card orders then come even before story
   * orders that can be delivered.
   */
  protected override getDefaultScore(): number {
    return RoomInfoProvider.mainRoom.roomAllBuilt ? 110 : 95;
  }
}

/** An order with a time limit that pays a box of the season. */
export class MatchCardTask extends CardTask<pbMsg.LimitCardBoxTask> {
  /** Seconds to deliver the order. A player who pays to keep it gets the same time again. */
  override get timeLimit(): number {
    return this.configModel.time;
  }
  /** The price in diamonds for keeping the order after its time has run out. */
  get keepConsume(): number {
    return this.configModel.keepConsume;
  }
  /** The time at which the order runs out; 0 while it isn't open. */
  get deadline(): number {
    const saved = PlayerManager.instance.userData.taskData.getNormalTaskData();
    return saved.getTaskLimitedTimeData(this.taskId, this.taskType)?.timestamp ?? 0;
  }

  override trackDelivery(): void {
    const leave_time = this.deadline - TickManager.timestamp;
    playerPorts.report('limit_card_task', { task_id: this.taskId, leave_time });
  }

  protected override getDefaultScore(): number {
    return timedOrderPriority(this.boardType);
  }
}
