/*
 * Connects the item actions of the model with their animations, sounds and tips. Each of the two
 * entry points lets the model change the data first, shows what the returned result describes, and
 * ends with `board.showChanges()`. Opening a box shares one display method, whether it was started
 * by a paid action or directly.
 */
import { AudioPath } from '../../core/audio-path';
import { tip } from '../../core/tips-manager';
import { uiSound } from '../../engine';
import { type ItemAction, payAndPerformAction } from '../model/accept-offer';
import type { GameBoardGrid } from '../model/game-board-grid';
import { type OtherBox, startOpeningBox, type UncoveredCells } from '../model/operate-items';
import type { GameBoardView } from './game-board-view';
import { boardPorts } from './ports';

/** Sells, frees, opens or speeds up an item by the rules, and shows the result. */
export class BoardOperations {
  constructor(private readonly board: GameBoardView) {}

  payAndPerformAction(action: ItemAction): void {
    const { board } = this;
    const result = payAndPerformAction(board.boardData, action);
    // An empty result matches no case, so nothing is animated, but `showChanges` below still runs.
    switch (result?.kind) {
      case 'sold':
        // The view is made from `action.item`, since the result supplies only the cell where the
        // item was.
        board.animationLayer.playVanishing(action.item, result.grid.center);
        break;
      case 'spedUp':
        this.playSpeedUp(result.grid);
        break;
      case 'freed':
        uiSound.play(AudioPath.SFX_OPEN);
        board.animationLayer.playEffect(board.coverLook.release, result.grid.center);
        board.cellOf(result.grid).itemView.play('land');
        this.showUncovered(result.uncovered);
        break;
      case 'box':
        this.showOpeningResult(result.box);
        break;
    }
    board.showChanges();
  }

  /** Starts opening a box, as a tap on a closed box does. */
  startOpeningBox(grid: GameBoardGrid): void {
    this.showOpeningResult(startOpeningBox(this.board.boardData, grid));
    this.board.showChanges();
  }

  playSpeedUp(grid: GameBoardGrid): void {
    uiSound.play(AudioPath.SFX_EXTRATIME);
    this.board.animationLayer.playEffect('speed_up', grid.center);
    this.board.cellOf(grid).itemView.play('hop');
  }

  showUncovered(grids: readonly GameBoardGrid[]): void {
    for (const grid of grids) {
      this.board.animationLayer.playEffect(this.board.coverLook.reveal, grid.center);
      this.board.cellOf(grid).itemView.play('appear');
    }
  }

  /**
   * `isUnlocking` tells the two results apart. If it is false, the box was not opened: when
   * another box is named, that one hops twice to point the player to it, otherwise only a tip
   * appears.
   */
  private showOpeningResult(result: UncoveredCells | OtherBox): void {
    if (result.isUnlocking) {
      uiSound.play(AudioPath.SFX_OPEN);
      this.showUncovered(result.uncovered);
      boardPorts.offerBoxReminder();
      return;
    }
    tip(result.other ? 'tishi_opening2' : 'tishi_opening3');
    if (result.other) this.board.cellOf(result.other).itemView.play('hopTwice');
  }
}
