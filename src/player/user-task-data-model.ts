import { pbMsg } from '../protocol/messages';
import type { AreaModel } from './record-model';
import { BoardTaskData, TaskData } from './task-data';

/** All orders. This object itself contains the orders that belong to no single board. */
export class UserTaskDataModel extends TaskData implements AreaModel<pbMsg.UserTaskData> {
  rosePassTaskId = '';
  /** Chains whose items were removed from the boards. */
  recycleMergeLines: string[] = [];
  private readonly boards = new Map<number, BoardTaskData>();

  /**
   * Returns the orders that belong to no single board, including the orders of cards and events.
   */
  getNormalTaskData(): TaskData {
    return this;
  }

  getBoardTaskData(boardType: number): BoardTaskData {
    let board = this.boards.get(boardType);
    if (!board) {
      board = new BoardTaskData(boardType);
      this.boards.set(boardType, board);
    }
    return board;
  }

  serialization(): pbMsg.UserTaskData {
    return pbMsg.UserTaskData.create({
      typeTaskDatas: this.serializationTypeTaskDatas(),
      recycleMergeLines: this.recycleMergeLines,
      roseTaskId: this.rosePassTaskId,
      boardTaskDatas: [...this.boards.values()]
        .map((board) => board.serialization())
        .filter(({ typeTaskDatas }) => typeTaskDatas.length > 0),
    });
  }

  deserialization(saved: pbMsg.UserTaskData | null | undefined): this {
    if (!saved) return this;
    this.rosePassTaskId = saved.roseTaskId;
    this.recycleMergeLines = saved.recycleMergeLines;
    this.deserializationTypeTaskDatas(saved.typeTaskDatas);
    for (const board of saved.boardTaskDatas) {
      this.getBoardTaskData(board.boardType).deserialization(board);
    }
    return this;
  }
}
