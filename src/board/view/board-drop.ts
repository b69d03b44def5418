/*
 * Turns the result of a drop, which the model has already worked out, into motion, sound and a new
 * selection. `show` chooses the route: the dragged item returns, two items swap cells, or the
 * dragged item meets whatever the target holds. On the last route the cells involved are held
 * first, and the effects wait in a callback until the meeting ends. The board's data is therefore
 * ahead of the picture while a drop is playing.
 */
import { AudioPath } from '../../core/audio-path';
import { tween } from '../../engine';
import { vibration } from '../../ui/settings/vibration';
import type { DropResult } from '../model/drag-items';
import { DragResult, ItemState } from '../model/item-define';
import type { MergeResult } from '../model/merge-items';
import type { BoardCell } from './board-cell';
import { playMergeNote, playSound } from './board-sounds';
import type { GameBoardView } from './game-board-view';
import type { ItemView } from './item-view';

/** In seconds: two items that merge meet after this. */
const MEETING = 0.09;
/** From this level on a new item gets the larger burst. */
const HIGH_LEVEL = 5;

/** Plays what a drop has done to the board. */
export class BoardDrop {
  constructor(private readonly board: GameBoardView) {}

  /** `view` is the dragged item. */
  show(view: ItemView, from: BoardCell, target: BoardCell | null, result: DropResult): void {
    const { board } = this;
    const { animationLayer: layer } = board;
    // Without a target, or with a reset, the item goes home and `board.changed()` is skipped.
    // Dropping an item on its own cell is not shown as a refusal.
    if (!target || result.kind === DragResult.Reset) {
      if (target && target !== from) target.refuse();
      layer.bring(view, from, 'return');
      board.selectBoardGrid(from.grid);
      return;
    }
    if ('merge' in result) this.merge(view, from, target, result.merge);
    else if (result.kind === DragResult.Switch) this.changePlaces(view, from, target);
    else {
      // Puts without a `putGrid` add no cell here but are still passed to `showPut` later. The set
      // holds a cell once, even if a product lands in the target itself.
      const landing = 'puts' in result ? result.puts.flatMap(({ putGrid }) => putGrid ?? []) : [];
      const waiting = new Set([target, ...landing.map((grid) => board.cellOf(grid))]);
      this.meet(view, from, target, [...waiting], () => {
        if ('seconds' in result) board.operations.showSpeedUp(target.grid);
        if (!('puts' in result)) return;
        if (result.kind === DragResult.Process) {
          target.itemView.play('rattle');
          layer.play('juice', target.grid.center);
        }
        for (const put of result.puts) board.moves.showPut(put, target.grid.center);
      });
    }
    // Runs at once, while the items are still moving. If the drop leaves the target empty, the
    // selection is not touched here.
    board.changed();
    if (target.grid.item) board.selectBoardGrid(target.grid);
  }

  private changePlaces(view: ItemView, from: BoardCell, target: BoardCell): void {
    const { animationLayer: layer } = this.board;
    // The data has already been swapped, so this is the item that was in the target cell. That is
    // why its flight starts at the target's centre. If there is none, nothing will fly to `from`,
    // and it has to be told to arrive directly.
    const { item } = from.grid;
    layer.finish(target);
    if (item) layer.bring(layer.take(item, target.grid.center), from, 'swap');
    else from.arrive();
    layer.bring(view, target, 'drop', () => playSound(AudioPath.SFX_BUTTONPRESS, 0.5));
  }

  private merge(view: ItemView, from: BoardCell, target: BoardCell, result: MergeResult): void {
    const { board } = this;
    const { newItem, targetItem, gift, bubble } = result;
    const { center } = target.grid;
    const uncovered = result.uncovered.map((grid) => board.cellOf(grid));
    const giftCell = gift?.putGrid ? [board.cellOf(gift.putGrid)] : [];
    this.meet(view, from, target, [target, ...uncovered, ...giftCell], () => {
      const { lv } = newItem.itemConfig;
      board.animationLayer.play(lv >= HIGH_LEVEL ? 'merge_high' : 'merge', center);
      if (targetItem.state === ItemState.Sealed)
        board.animationLayer.play(board.cover.release, center);
      target.itemView.play('appear');
      for (const grid of board.boardData.gameBoard.neighbours(target.grid)) {
        if (grid.freeItem) board.cellOf(grid).itemView.play('shake');
      }
      board.operations.showUncovered(result.uncovered);
      if (gift) board.moves.showPut(gift, center);
      if (bubble) board.bubbleLayer.float(bubble);
      playMergeNote(lv);
    });
  }

  /** Cells that change keep what they show until both items have met. */
  private meet(
    view: ItemView,
    from: BoardCell,
    target: BoardCell,
    waiting: readonly BoardCell[],
    then: () => void,
  ): void {
    const { animationLayer: layer } = this.board;
    // Earlier arrivals are finished before the hold begins. In the other order, an old callback
    // could call `arrive` on a cell that has just started to wait.
    for (const cell of waiting) {
      layer.finish(cell);
      cell.wait();
    }
    // A product may be due in the cell that the dragged item has left.
    if (!waiting.includes(from)) from.arrive();
    // Must be registered before the tween below starts, because the tween ends by calling `finish`
    // for this target.
    layer.arriveBy(target, () => {
      layer.putAway(view);
      vibration.play();
      for (const cell of waiting) cell.arrive();
      then();
    });
    const { x, y } = target.grid.center;
    // All three motions last `MEETING` seconds with the same easing, so shrinking, lowering and
    // travelling end together.
    target.itemView.move([[MEETING, { x: 0, y: 0, scale: 0.86 }, 'sineIn']]);
    view.move([[MEETING, { lift: 0, scale: 0.9 }, 'sineIn']]);
    tween(view.node)
      .to(MEETING, { x, y, angle: 0 }, { easing: 'sineIn' })
      .call(() => layer.finish(target))
      .start();
  }
}
