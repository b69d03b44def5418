import { Emitter } from '../../engine';
import type { BoardData } from './board-data';
import { BoardType } from './game-board-define';

/** Which boards there are, and on which the player is. */
export class BoardController {
  /** Told after the change, with the board. */
  static readonly events = new Emitter<{ enter: [BoardType]; exit: [BoardType] }>();
  /** The player's boards; those of events only while these run. */
  static readonly boardDatas = new Map<BoardType, BoardData>();
  /** Open boards, the one on top first. */
  private static openBoards: readonly BoardType[] = [];

  static get curBoardType(): BoardType | undefined {
    return BoardController.openBoards[0];
  }
  static get inBoard(): boolean {
    return BoardController.openBoards.length > 0;
  }

  static enterBoard(type: BoardType): void {
    BoardController.clearBoardType(type);
    BoardController.openBoards = [type, ...BoardController.openBoards];
    BoardController.events.emit('enter', type);
  }

  static exitBoard(type: BoardType): void {
    BoardController.clearBoardType(type);
    BoardController.events.emit('exit', type);
  }

  /** Closes it without telling anybody. */
  static clearBoardType(type: BoardType): void {
    BoardController.openBoards = BoardController.openBoards.filter((one) => one !== type);
  }

  /** The main board's while none is open or an event's little board lies over it. */
  static getCurBoardData(): BoardData | undefined {
    const { curBoardType: type, boardDatas } = BoardController;
    const hasOwn = type === BoardType.CUP || type === BoardType.CHEF;
    return boardDatas.get(hasOwn ? type : BoardType.MAIN);
  }
}
