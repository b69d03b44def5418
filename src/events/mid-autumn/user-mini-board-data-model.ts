import { BoardController } from '../../board/model/board-controller';
import { BoardData } from '../../board/model/board-data';
import { BoardType } from '../../board/model/game-board-define';
import { createAreaClass } from '../../player/record-model';
import { UnclaimedData } from '../../player/unclaimed-data';
import { pbMsg } from '../../protocol/messages';

/** The lowest moon, with which each run begins. */
export const BASE_ITEM_ID = '1740010';

/**
 * The part of the player's record with the mini board. Between two runs of the event there is no
 * board, so it takes no space.
 */
export class UserMiniBoardDataModel extends createAreaClass(pbMsg.UserMiniBoardData) {
  /** Items that the player has earned, but not put on the board yet. */
  readonly unclaimedData = new UnclaimedData();
  board: BoardData | undefined;

  /**
   * Begins a run of the event with a new board. Without `activityId`, the board is removed and no
   * run begins.
   */
  resetData(activityId = ''): void {
    this.deserialization(pbMsg.UserMiniBoardData.create({ activityId }));
    if (activityId) this.unclaimedData.addItem(BASE_ITEM_ID);
  }

  /** Lowers `nextMergeCount`, the number of merges that the next item still takes. */
  addMergeCount(): void {
    this.nextMergeCount = Math.max(0, this.nextMergeCount - 1);
  }

  setNextMergeItem(itemId: string, mergesNeeded: number): void {
    this.nextItemId = itemId;
    this.nextMergeCount = Math.max(0, mergesNeeded);
  }

  override serialization(): pbMsg.UserMiniBoardData {
    const { activityId, participatedIn, nextItemId, nextMergeCount, getRewardCount, board } = this;
    if (!board) return pbMsg.UserMiniBoardData.create();
    return pbMsg.UserMiniBoardData.create({
      activityId,
      participatedIn,
      nextItemId,
      nextMergeCount,
      getRewardCount,
      boardData: board.serialization(),
      unclaimedDatas: this.unclaimedData.datas,
    });
  }

  override deserialization(saved: pbMsg.UserMiniBoardData | null | undefined): this {
    const record = saved ?? pbMsg.UserMiniBoardData.create();
    const { activityId, participatedIn, getRewardCount } = record;
    Object.assign(this, { activityId, participatedIn, getRewardCount });
    this.setNextMergeItem(record.nextItemId || BASE_ITEM_ID, record.nextMergeCount);
    this.unclaimedData.initUnclaimedData([], record.unclaimedDatas);
    this.board = activityId ? new BoardData(BoardType.AUTUMN, record.boardData) : undefined;
    if (this.board) BoardController.boardDatas.set(BoardType.AUTUMN, this.board);
    else BoardController.boardDatas.delete(BoardType.AUTUMN);
    return this;
  }
}
