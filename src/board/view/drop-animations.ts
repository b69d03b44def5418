import { AudioPath } from '../../core/audio-path';
import { tween, uiSound } from '../../engine';
import { vibration } from '../../ui/settings/vibration';
import type { DropResult } from '../model/drag-items';
import type { GameBoardGrid } from '../model/game-board-grid';
import { DragResult, ItemState } from '../model/item-define';
import type { MergeResult } from '../model/merge-items';
import type { PutResult } from '../model/move-items';
import type { BoardCell } from './board-cell';
import type { GameBoardView } from './game-board-view';
import type { ItemView } from './item-view';
import { playMergeNote } from './merge-note';

/** Seconds in which a dropped item slides onto the item that it is merged with or used on. */
const MEETING_SECONDS = 0.09;
/** From this level on, a merged item appears with a larger burst. */
const HIGH_LEVEL = 4;

/** Results of a drop after which the item on the target cell is chosen. */
const CHOOSES_TARGET: ReadonlySet<DragResult> = new Set([
  DragResult.Switch,
  DragResult.Merge,
  DragResult.Universal,
]);

/** Plays the animations of a drop. The board has changed already. */
export class BoardDrop {
  constructor(private readonly board: GameBoardView) {}

  /**
   * `view` shows the dragged item. If the target was sped up, cut or used as a tool, nothing is
   * chosen: otherwise the next tap would already use the target.
   */
  playDropAndSelectItem(
    view: ItemView,
    from: BoardCell,
    target: BoardCell | null,
    result: DropResult,
  ): void {
    const { board } = this;
    const { animationLayer: layer } = board;
    vibration.play();
    if (!target || result.kind === DragResult.Reset) {
      if (target && target !== from) target.playRefusal();
      layer.flyToCell(view, from, 'return');
      board.selectBoardGrid(from.grid);
      return;
    }
    switch (result.kind) {
      case DragResult.Switch:
        this.playSwap(view, from, target);
        break;
      case DragResult.Merge:
      case DragResult.Universal:
        this.playMerge(view, from, target, result.merge);
        break;
      case DragResult.Boost:
        this.playMeeting(view, from, target, [], () => board.operations.playSpeedUp(target.grid));
        break;
      case DragResult.Slice:
        this.playMeeting(view, from, target, filledCells(result.puts), () =>
          this.throwOutItems(target, result.puts),
        );
        break;
      case DragResult.Process:
        this.playMeeting(view, from, target, filledCells(result.puts), () => {
          target.itemView.play('rattle');
          layer.playEffect('juice', target.grid.center);
          this.throwOutItems(target, result.puts);
        });
        break;
    }
    board.showChanges();
    if (CHOOSES_TARGET.has(result.kind)) board.selectBoardGrid(target.grid);
  }

  private playSwap(view: ItemView, from: BoardCell, target: BoardCell): void {
    const { animationLayer: layer } = this.board;
    const { item } = from.grid;
    layer.finishFlight(target);
    if (item) layer.flyToCell(layer.createItemView(item, target.grid.center), from, 'swap');
    else from.resumeUpdates();
    layer.flyToCell(view, target, 'drop', () => uiSound.play(AudioPath.SFX_BUTTONPRESS, 0.5));
  }

  private playMerge(view: ItemView, from: BoardCell, target: BoardCell, result: MergeResult): void {
    const { board } = this;
    const { newItem, targetItem, gift, bubble } = result;
    const { center } = target.grid;
    const others = [...result.uncovered, ...filledCells(gift ? [gift] : [])];
    this.playMeeting(view, from, target, others, () => {
      const { lv } = newItem.itemConfig;
      board.animationLayer.playEffect(lv >= HIGH_LEVEL ? 'merge_high' : 'merge', center);
      if (targetItem.state === ItemState.Sealed) {
        board.animationLayer.playEffect(board.coverLook.release, center);
      }
      target.itemView.play('appear');
      for (const grid of board.boardData.gameBoard.neighbours(target.grid)) {
        if (grid.freeItem) board.cellOf(grid).itemView.play('shake');
      }
      board.operations.showUncovered(result.uncovered);
      if (gift) board.moves.flyToPlace(gift, center);
      if (bubble) board.bubbleLayer.floatToHarmlessPlace(bubble);
      playMergeNote(lv);
    });
  }

  private throwOutItems({ grid }: BoardCell, puts: readonly PutResult[]): void {
    uiSound.play(AudioPath.SFX_BUTTONPRESS);
    for (const put of puts) this.board.moves.flyToPlace(put, grid.center);
  }

  /**
   * Moves the dragged item and the target together, then calls `then`. The target and the cells
   * `others` show the result only after that.
   */
  private playMeeting(
    view: ItemView,
    from: BoardCell,
    target: BoardCell,
    others: readonly GameBoardGrid[],
    then: () => void,
  ): void {
    const { board } = this;
    const { animationLayer: layer } = board;
    const waiting = new Set([target, ...others.map((grid) => board.cellOf(grid))]);
    for (const cell of waiting) {
      layer.finishFlight(cell);
      cell.pauseUpdates();
    }
    // If a product will appear in the dragged item's old cell, that cell has to wait as well.
    if (!waiting.has(from)) from.resumeUpdates();
    layer.finishThenRegisterFlight(target, () => {
      layer.recycleItemView(view);
      for (const cell of waiting) cell.resumeUpdates();
      then();
    });
    const { x, y } = target.grid.center;
    target.itemView.playSteps([[MEETING_SECONDS, { x: 0, y: 0, scale: 0.86 }, 'sineIn']]);
    view.playSteps([[MEETING_SECONDS, { lift: 0, scale: 0.9 }, 'sineIn']]);
    tween(view.node)
      .to(MEETING_SECONDS, { x, y, angle: 0 }, { easing: 'sineIn' })
      .call(() => layer.finishFlight(target))
      .start();
  }
}

const filledCells = (puts: readonly PutResult[]): GameBoardGrid[] =>
  puts.flatMap(({ putGrid }) => putGrid ?? []);
