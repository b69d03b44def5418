import type { BoardData } from './board-data';
import { BoardType } from './game-board-define';
import { boardHooks, otherCupBoards } from './ports';

/** Knows all boards, and which of them the player has open. */
export class BoardController {
  /** The player's boards. An event's board is included only while the event runs. */
  static readonly boardDatas = new Map<BoardType, BoardData>();
  /** Types of the open boards, the topmost one first. */
  private static openBoards: readonly BoardType[] = [];

  /**
   * All boards, including those on which no time passes. For changes that concern every board, such
   * as removing a chain.
   */
  static get allBoards(): BoardData[] {
    return [...BoardController.boardDatas.values(), ...otherCupBoards.collect()];
  }

  static get curBoardType(): BoardType | undefined {
    return BoardController.openBoards[0];
  }
  static get inBoard(): boolean {
    return BoardController.openBoards.length > 0;
  }

  /**
   * Makes a board the topmost open one, and notifies the listeners. The caller has to show the
   * board.
   */
  static enterBoard(shownBoard: BoardType): void {
    BoardController.exitBoard(shownBoard);
    BoardController.openBoards = [shownBoard, ...BoardController.openBoards];
    boardHooks.entered.emit(shownBoard);
  }

  /** The caller has to hide the board. */
  static exitBoard(hiddenBoard: BoardType): void {
    BoardController.openBoards = BoardController.openBoards.filter((one) => one !== hiddenBoard);
  }

  static forgetBoards(): void {
    BoardController.boardDatas.clear();
    BoardController.openBoards = [];
  }

  /**
   * Returns the open board. Returns the main board while none is open, or while the mini board of
   * an event lies over it.
   */
  static getCurBoardData(): BoardData | undefined {
    const { curBoardType: type, boardDatas } = BoardController;
    const hasOwn = type === BoardType.CUP || type === BoardType.CHEF;
    return boardDatas.get(hasOwn ? type : BoardType.MAIN);
  }
}
