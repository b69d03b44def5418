import type { Bot } from './feature';
import { Pause } from './retry-pause';

/** After a visit of maximum length, the player stays away this many times as long. */
const ABSENCE_FACTOR = 8;

/** Decides when the player visits another board, such as a cup's, and when that visit ends. */
export class Visits {
  /** When the current visit began, in seconds of play. Null between two visits. */
  private arrival: number | null = null;
  private awayUntil = 0;
  private readonly untilWork: Pause;

  /** When nothing is left to do on the board, the player stays away for `away` seconds. */
  constructor(
    private readonly bot: Bot,
    away: number,
  ) {
    this.untilWork = new Pause(bot.world, away);
  }

  get canVisitBoard(): boolean {
    const { secondsPlayed, temperament } = this.bot;
    return temperament.longestVisit > 0 && this.untilWork.isOver && secondsPlayed >= this.awayUntil;
  }

  /** Returns the next move of the visit, or undefined when it is time to leave. */
  nextMove<T>(work: () => T | undefined | false): T | undefined {
    const { secondsPlayed, temperament } = this.bot;
    if (secondsPlayed < this.awayUntil) return undefined;
    this.arrival ??= secondsPlayed;
    const hasHadEnough = secondsPlayed - this.arrival > temperament.longestVisit;
    const move = !hasHadEnough && work();
    if (move) return move;
    if (hasHadEnough) this.awayUntil = secondsPlayed + ABSENCE_FACTOR * temperament.longestVisit;
    else this.untilWork.begin();
    this.arrival = null;
    return undefined;
  }
}
