import type { TestActions } from '../../ui/developer/test-actions';
import { TestFun } from '../../ui/developer/test-fun';
import { ProduceItem } from '../model/produce-item';
import { GameBoardView } from './game-board-view';

/** Taps the selected producer once for each empty cell, as far as its store and the energy go. */
function gm_produceAllItemToFillTheBoard(): void {
  const board = GameBoardView.getCurBoard();
  const grid = board?.selectItem;
  if (!board || !(grid?.item instanceof ProduceItem)) return;
  let taps = Math.min(board.boardData.gameBoard.validGridCount, grid.item.produceCount);
  while (taps > 0 && board.taps.useItem(grid)) taps--;
}

export const testActions: TestActions = {
  [TestFun.FillBoard]: { closesList: true, run: gm_produceAllItemToFillTheBoard },
};
