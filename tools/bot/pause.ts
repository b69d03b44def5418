import { callWhenMade, type Move } from './feature';
import type { World } from './world';

/** Keeps the bot from trying again at once what has just failed, or from looking at a list all day. */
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

  /** The same move, which begins the pause when it is made. */
  startAfter(move: Move): Move {
    return callWhenMade(move, () => this.begin());
  }
}
