import type { TestActions } from '../../ui/developer/test-actions';
import { TestFun } from '../../ui/developer/test-fun';
import { ProduceItem } from '../model/produce-item';
import { GameBoardView } from './game-board-view';

/**
 * Taps the chosen producer until the board is full, or until its store or the energy is used up.
 */
function gm_produceAllItemToFillTheBoard(): void {
  const board = GameBoardView.getCurBoard();
  const grid = board?.selectItem;
  if (!board || !(grid?.item instanceof ProduceItem)) return;
  let taps = Math.min(board.boardData.gameBoard.validGridCount, grid.item.produceCount);
  while (taps > 0 && board.taps.useOrStartOpening(grid)) taps--;
}

export const testActions: TestActions = {
  [TestFun.FillBoard]: { closesList: true, run: gm_produceAllItemToFillTheBoard },
};
