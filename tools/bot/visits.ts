import type { Bot } from './feature';

/** The player who has had enough of a board stays away so many times as long as the visit was. */
const AWAY = 8;

/** The player's stays on one of the second boards. */
export class Visits {
  /** In seconds of play. */
  private arrival: number | null = null;
  private wishAfter = 0;
  /** In the world's milliseconds. */
  private workAfter = 0;

  /** `pause`: the milliseconds that a board is left alone after its work is done. */
  constructor(
    private readonly bot: Bot,
    private readonly pause: number,
  ) {}

  get isDue(): boolean {
    const { played, temperament, world } = this.bot;
    return temperament.longestVisit > 0 && world.now >= this.workAfter && played >= this.wishAfter;
  }

  /** The next move of this visit; none when it is time to leave. */
  stay<T>(work: () => T | undefined | false): T | undefined {
    const { played, temperament, world } = this.bot;
    if (played < this.wishAfter) return undefined;
    this.arrival ??= played;
    const hasHadEnough = played - this.arrival > temperament.longestVisit;
    const move = !hasHadEnough && work();
    if (move) return move;
    if (hasHadEnough) this.wishAfter = played + AWAY * temperament.longestVisit;
    else this.workAfter = world.now + this.pause;
    this.arrival = null;
    return undefined;
  }
}
