import type { Bot } from './feature';
import { Pause } from './pause';

/** The player who has had enough of a board stays away so many times as long as the visit was. */
const AWAY = 8;

/** The player's stays on one of the second boards. */
export class Visits {
  /** In seconds of play. */
  private arrival: number | null = null;
  private wishAfter = 0;
  private readonly untilWork: Pause;

  /** `away`: the seconds for which a board is left alone after its work is done. */
  constructor(
    private readonly bot: Bot,
    away: number,
  ) {
    this.untilWork = new Pause(bot.world, away);
  }

  get canVisit(): boolean {
    const { secondsPlayed, temperament } = this.bot;
    return temperament.longestVisit > 0 && this.untilWork.isOver && secondsPlayed >= this.wishAfter;
  }

  /** The next move of this visit; none when it is time to leave. */
  nextMove<T>(work: () => T | undefined | false): T | undefined {
    const { secondsPlayed, temperament } = this.bot;
    if (secondsPlayed < this.wishAfter) return undefined;
    this.arrival ??= secondsPlayed;
    const hasHadEnough = secondsPlayed - this.arrival > temperament.longestVisit;
    const move = !hasHadEnough && work();
    if (move) return move;
    if (hasHadEnough) this.wishAfter = secondsPlayed + AWAY * temperament.longestVisit;
    else this.untilWork.begin();
    this.arrival = null;
    return undefined;
  }
}
