import { BoardController } from '../../board/model/board-controller';
import { BoardData } from '../../board/model/board-data';
import { BoardType } from '../../board/model/game-board-define';
import { recordModel } from '../../player/record-model';
import { UnclaimedData } from '../../player/unclaimed-data';
import { pbMsg } from '../../protocol/messages';

/** With this item the mini board begins. */
export const BASE_ITEM_ID = '1740010';

/** The mini board in the player's record. Between two runs there is no board, and it costs nothing. */
export class UserMiniBoardDataModel extends recordModel(pbMsg.UserMiniBoardData) {
  /** Earned, and not put on the board yet. */
  readonly unclaimedData = new UnclaimedData();
  board: BoardData | undefined;

  /** A run as every player finds it; without an id, none. */
  resetData(activityId = ''): void {
    this.deserialization(pbMsg.UserMiniBoardData.create({ activityId }));
    if (activityId) this.unclaimedData.addItem(BASE_ITEM_ID);
  }

  /** One merge nearer to the next item. */
  addMergeCount(): void {
    this.nextMergeCount = Math.max(0, this.nextMergeCount - 1);
  }

  setNextMergeItem(itemId: string, merges: number): void {
    this.nextItemId = itemId;
    this.nextMergeCount = Math.max(0, merges);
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
