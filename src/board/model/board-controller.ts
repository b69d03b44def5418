import type { BoardData } from './board-data';
import { BoardType } from './game-board-define';
import { boardHooks, otherCupBoards } from './ports';

/** Which boards there are, and on which the player is. */
export class BoardController {
  /** The player's boards; those of events only while these run. */
  static readonly boardDatas = new Map<BoardType, BoardData>();
  /** Open boards, the one on top first. */
  private static openBoards: readonly BoardType[] = [];

  /** Also those on which no time passes: for what has to leave every board. */
  static get allBoards(): BoardData[] {
    return [...BoardController.boardDatas.values(), ...otherCupBoards.collect()];
  }

  static get curBoardType(): BoardType | undefined {
    return BoardController.openBoards[0];
  }
  static get inBoard(): boolean {
    return BoardController.openBoards.length > 0;
  }

  static enterBoard(type: BoardType): void {
    BoardController.exitBoard(type);
    BoardController.openBoards = [type, ...BoardController.openBoards];
    boardHooks.entered.emit(type);
  }

  static exitBoard(type: BoardType): void {
    BoardController.openBoards = BoardController.openBoards.filter((one) => one !== type);
  }

  static reset(): void {
    BoardController.boardDatas.clear();
    BoardController.openBoards = [];
  }

  /** The main board's while none is open or an event's little board lies over it. */
  static getCurBoardData(): BoardData | undefined {
    const { curBoardType: type, boardDatas } = BoardController;
    const hasOwn = type === BoardType.CUP || type === BoardType.CHEF;
    return boardDatas.get(hasOwn ? type : BoardType.MAIN);
  }
}
