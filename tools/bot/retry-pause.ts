import { addCallBeforeMove, type Move } from './feature';
import type { World } from './world';

/**
 * A pause before the next try. So the bot doesn't repeat a failed move at once, or look at a list
 * all day.
 */
export class Pause {
  private end = 0;

  constructor(
    private readonly world: World,
    private readonly seconds: number,
  ) {}

  get isOver(): boolean {
    return this.world.now >= this.end;
  }

  begin(): void {
    this.end = this.world.now + this.seconds * 1000;
  }

  /** Returns a copy of the move that also starts this pause when it is made. */
  beginWhenMade(move: Move): Move {
    return addCallBeforeMove(move, () => this.begin());
  }
}
