import { BoardController } from '../../board/model/board-controller';
import { BoardData } from '../../board/model/board-data';
import { BoardType } from '../../board/model/game-board-define';
import { createAreaClass } from '../../player/record-model';
import { UnclaimedData } from '../../player/unclaimed-data';
import { pbMsg } from '../../protocol/messages';

/**
 * The part of the player's record with the chef's kitchen. Between two runs of the event, the
 * kitchen has no board, so it takes no space.
 */
export class ChefData extends createAreaClass(pbMsg.UserChefData) {
  readonly unclaimedItemData = new UnclaimedData();
  board: BoardData | undefined;

  /** Whether the player has been in the kitchen during this run. */
  hadParticipated(): boolean {
    return this.participatedIn;
  }

  /** Sets up a fresh kitchen for a run. Without an id, it removes the kitchen. */
  reset(activityId = ''): void {
    this.deserialization(pbMsg.UserChefData.create({ activityId }));
  }

  override serialization(): pbMsg.UserChefData {
    const { activityId, participatedIn, board } = this;
    if (!board) return pbMsg.UserChefData.create();
    return pbMsg.UserChefData.create({
      activityId,
      participatedIn,
      boardData: board.serialization(),
      machines: board.serializationMachineDatas(),
      unclaimedDatas: this.unclaimedItemData.datas,
    });
  }

  override deserialization(saved: pbMsg.UserChefData | null | undefined): this {
    const record = saved ?? pbMsg.UserChefData.create();
    const { boardDatas } = BoardController;
    this.activityId = record.activityId;
    this.participatedIn = record.participatedIn;
    this.unclaimedItemData.initUnclaimedData([], record.unclaimedDatas);
    this.board = record.activityId
      ? new BoardData(BoardType.CHEF, record.boardData, record.machines)
      : undefined;
    if (this.board) boardDatas.set(BoardType.CHEF, this.board);
    else boardDatas.delete(BoardType.CHEF);
    return this;
  }
}
