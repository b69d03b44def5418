import { distance, random } from '../../engine';
import { guides } from '../model/ports';
import type { BoardCell } from './board-cell';
import { findPromptGrids, findTapGrids } from './board-queries';
import type { GameBoardView } from './game-board-view';
import { boardViewHooks } from './ports';

/** In seconds: how long nobody touches the screen before the board helps, and how often it does then. */
const PATIENCE = 3;
const ROUND = 2.2;
/** How far two items lean towards each other. */
const REACH = 12;

/** Shows a next step when the player seems to look for one. A producer is the last resort. */
export class BoardHints {
  private timer = 0;
  private pair: readonly [BoardCell, BoardCell] | null = null;

  constructor(private readonly board: GameBoardView) {}

  /** Begins to wait anew, as after each touch. */
  wait(): void {
    this.stop();
    this.timer = this.board.timerManager.loopCall(PATIENCE, ROUND, () => this.show());
  }

  /** The player is busy with something else, as an order. */
  postpone(): void {
    if (this.timer) this.wait();
  }

  stop(): void {
    this.board.timerManager.cancel(this.timer);
    this.timer = 0;
    for (const cell of this.pair ?? []) cell.itemView.play('rest');
    this.pair = null;
  }

  private show(): void {
    const { board } = this;
    if (!board.isActive()) {
      this.stop();
      return;
    }
    const hasNextStep = boardViewHooks.showNextStep.some(board);
    // Two moves shown at once would show none.
    if (guides.isExecuting()) return;
    this.pair = this.choosePair();
    if (this.pair) {
      const [a, b] = this.pair;
      nudge(a, b);
      nudge(b, a);
    }
    const boxes = board.cells.filter(({ grid }) => grid.isItemUnlockBoxProduce);
    for (const box of boxes) box.itemView.play('hop').markIdle();
    if (hasNextStep || this.pair || boxes.length > 0) return;
    const [producer] = findTapGrids(board.boardData);
    if (producer) board.cellOf(producer).itemView.play('hop').markIdle();
  }

  /** Two of a kind that lie close together. The same again, unless they are gone or wanted by now. */
  private choosePair(): readonly [BoardCell, BoardCell] | null {
    const groups = findPromptGrids(this.board.boardData);
    const { pair } = this;
    if (pair && groups.some((group) => pair.every(({ grid }) => group.includes(grid)))) return pair;
    const group = groups[random.integerBetween(0, groups.length - 1)];
    if (!group) return null;
    let best: readonly [BoardCell, BoardCell] | null = null;
    let shortest = Number.POSITIVE_INFINITY;
    for (const a of group) {
      if (a.item?.isFrozen) continue;
      for (const b of group) {
        const length = distance(a.center, b.center);
        if (a === b || length >= shortest) continue;
        shortest = length;
        best = [this.board.cellOf(a), this.board.cellOf(b)];
      }
    }
    return best;
  }
}

function nudge({ grid, itemView }: BoardCell, { grid: other }: BoardCell): void {
  const length = distance(grid.center, other.center);
  const x = ((other.center.x - grid.center.x) / length) * REACH;
  const y = ((other.center.y - grid.center.y) / length) * REACH;
  const lean = { x, y, scale: 1.05 };
  const back = { x: 0, y: 0, scale: 1 };
  const motion = itemView.move([
    [0.28, lean, 'sineInOut'],
    [0.28, back, 'sineInOut'],
    [0.28, lean, 'sineInOut'],
    [0.34, back, 'sineInOut'],
  ]);
  motion.markIdle();
}
