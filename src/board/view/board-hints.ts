import { distance, random } from '../../engine';
import { guideState } from '../model/ports';
import type { BoardCell } from './board-cell';
import { findPromptGrids, suggestProducersToTap } from './board-queries';
import type { GameBoardView } from './game-board-view';
import { boardViewHooks } from './ports';

/** Seconds without a touch until the first hint. More hints follow every `REPEAT_SECONDS`. */
const IDLE_SECONDS = 3;
const REPEAT_SECONDS = 2.2;
/** How far two items that can be merged lean towards each other. */
const LEAN_DISTANCE = 12;

/**
 * Shows a possible next move when the player pauses. Points at a producer only if there is no other
 * move.
 */
export class BoardHints {
  private timer = 0;
  private pair: readonly [BoardCell, BoardCell] | null = null;

  constructor(private readonly board: GameBoardView) {}

  /**
   * Hides the current hints. New ones appear if the player touches nothing for a while. Called
   * after each touch of the board.
   */
  restart(): void {
    this.stop();
    this.timer = this.board.timerManager.loopCall(IDLE_SECONDS, REPEAT_SECONDS, () =>
      this.showHints(),
    );
  }

  /**
   * Like `restart`, but does nothing if hints are stopped. Called after each touch of the
   * screen, also outside the board.
   */
  restartIfRunning(): void {
    if (this.timer) this.restart();
  }

  stop(): void {
    this.board.timerManager.cancel(this.timer);
    this.timer = 0;
    for (const cell of this.pair ?? []) cell.itemView.play('rest');
    this.pair = null;
  }

  private showHints(): void {
    const { board } = this;
    if (!board.isActive()) {
      this.stop();
      return;
    }
    const hasNextStep = boardViewHooks.showNextStep.some(board);
    // While a guide runs, a second suggestion would only confuse the player.
    if (guideState.isExecuting()) return;
    this.pair = this.choosePair();
    if (this.pair) {
      const [a, b] = this.pair;
      nudge(a, b);
      nudge(b, a);
    }
    const boxes = board.cells.filter(({ grid }) => grid.isItemUnlockBoxProduce);
    for (const box of boxes) box.itemView.play('hop').markDecorative();
    if (hasNextStep || this.pair || boxes.length > 0) return;
    const [producer] = suggestProducersToTap(board.boardData);
    if (producer) board.cellOf(producer).itemView.play('hop').markDecorative();
  }

  /**
   * Returns two equal items that lie close together. Chooses the same pair as before, unless its
   * items are gone or an order wants them now.
   */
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
  const x = ((other.center.x - grid.center.x) / length) * LEAN_DISTANCE;
  const y = ((other.center.y - grid.center.y) / length) * LEAN_DISTANCE;
  const lean = { x, y, scale: 1.05 };
  const back = { x: 0, y: 0, scale: 1 };
  const motion = itemView.playSteps([
    [0.28, lean, 'sineInOut'],
    [0.28, back, 'sineInOut'],
    [0.28, lean, 'sineInOut'],
    [0.34, back, 'sineInOut'],
  ]);
  motion.markDecorative();
}
