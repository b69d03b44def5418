import { Entry } from '../../core/entry';
import { TipsManager } from '../../core/tips-manager';
import { breakBubble } from '../model/board-time';
import type { GameBoardGrid } from '../model/game-board-grid';
import { ItemState } from '../model/item-define';
import { sellItem, speedUpItem, unlockBox, unlockItem } from '../model/operate-items';
import { BoxProduceItem, ProduceItem } from '../model/produce-item';
import { reportOpenedBubble } from './board-reports';
import type { BoardChoice, GameBoardView } from './game-board-view';
import { boardPorts } from './ports';

/** What the player does by the panel below the board. Whatever it costs is paid by then. */
export class BoardOperations {
  constructor(private readonly board: GameBoardView) {}

  /** Answers whether it was sold. */
  saleItemWithProvider(choice: BoardChoice): boolean {
    const { board } = this;
    if (choice.isBubble) return false;
    const { item } = choice;
    if (!item || !sellItem(board.boardData, choice)) return false;
    board.animationLayer.vanish(item, choice.center);
    board.changed();
    return true;
  }

  /** Frees what is sealed or floats in a bubble, or begins to open a box. */
  unlockItemWithProvider(choice: BoardChoice): void {
    const { board } = this;
    if (choice.isBubble) {
      breakBubble(board.boardData, choice, choice.item.itemId);
      reportOpenedBubble(choice);
    } else if (choice.item?.state === ItemState.Sealed) {
      const uncovered = unlockItem(board.boardData, choice);
      board.animationLayer.play(board.cover.release, choice.center);
      this.showUncovered(uncovered);
      board.cellOf(choice).thing.play('land');
      board.changed();
      board.selectBoardGrid(choice);
    } else this.unlockBox(choice);
  }

  /** One box at a time. */
  unlockBox(grid: GameBoardGrid): void {
    const { board } = this;
    if (!(grid.freeItem instanceof BoxProduceItem)) return;
    const result = unlockBox(board.boardData, grid);
    if (result.isUnlocking) {
      this.showUncovered(result.uncovered);
      boardPorts.offerBoxReminder();
    } else {
      const tip = result.other ? 'tishi_opening2' : 'tishi_opening3';
      Entry.require(TipsManager).show(tip);
      if (result.other) board.cellOf(result.other).thing.play('hop');
    }
    board.changed();
    board.selectBoardGrid(grid);
  }

  /** Without seconds its rest is over. */
  speedUpItemWithProvider(choice: BoardChoice, seconds?: number): void {
    const { board } = this;
    if (choice.isBubble || !(choice.item instanceof ProduceItem)) return;
    if (!speedUpItem(choice, seconds ?? choice.item.currentCdTime)) return;
    this.showSpeedUp(choice);
    board.changed();
  }

  showSpeedUp(grid: GameBoardGrid): void {
    this.board.animationLayer.play('speed_up', grid.center);
    this.board.cellOf(grid).thing.play('hop');
  }

  showUncovered(grids: readonly GameBoardGrid[]): void {
    for (const grid of grids) {
      this.board.animationLayer.play(this.board.cover.reveal, grid.center);
      this.board.cellOf(grid).thing.play('appear');
    }
  }
}
