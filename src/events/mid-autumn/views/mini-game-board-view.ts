import { BoardController } from '../../../board/model/board-controller';
import { GameBoardView } from '../../../board/view/game-board-view';
import { MidAutumnController } from '../mid-autumn-controller';

/**
 * The board in the event's window. The page below the window stays open, so this board isn't
 * announced as a new page.
 */
export class MiniGameBoardView extends GameBoardView {
  override onOpen(): void {
    BoardController.enterBoard(this.boardData.boardType);
    this.hints.restart();
    this.showChanges();
  }

  override onClose(): void {
    BoardController.exitBoard(this.boardData.boardType);
    this.hints.stop();
    this.animationLayer.finishAllFlights();
  }

  /**
   * Does nothing after the event's run has ended. The player was paid for the items on the board
   * then, but they stay visible until the window has closed.
   */
  override refresh(): void {
    if (MidAutumnController.instance.userMiniBoardData.board === this.boardData) super.refresh();
  }

  /**
   * Leaves the board here as well, because the window may be destroyed without being closed first.
   */
  protected override onDestroy(): void {
    super.onDestroy();
    BoardController.exitBoard(this.boardData.boardType);
  }
}
