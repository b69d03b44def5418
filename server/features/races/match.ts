import type { pbMsg } from '../../../src/protocol/messages';
import type { Race, Setting } from './race';
import { drawRivals, type Rival, rivalPoints } from './rivals';

/** Index of the player in the lists of scores. The rivals follow from index 1 on. */
export const PLAYER_SEAT = 0;

/**
 * Time between joining a match and its start, in which the game shows that it searches for rivals.
 */
export const MATCHMAKING_SECONDS = { least: 3, most: 8 };

export interface MatchState {
  readonly round: number;
  readonly rating: number;
  readonly startsAt: number;
  goal: number;
  readonly rivals: readonly Rival[];
  /** The player's score, and when it last rose. */
  score: number;
  scoredAt: number;
  /**
   * When the match was decided, and the seat of the player or rival who decided it. The rivals'
   * scores no longer change after that.
   */
  end?: { readonly at: number; readonly seat: number };
  /**
   * Only in a race with rooms: when the player reached each room, and which rooms the player
   * occupies.
   */
  arrivals?: number[];
  held?: number[];
  isPaid?: boolean;
  /**
   * Prizes of this match that were mailed because the player didn't claim them in time. A late save
   * can show that the player has earned more than these.
   */
  mailed?: readonly pbMsg.RewardItem[];
}

export function createMatchState(race: Race, setting: Setting, now: number): MatchState {
  const { round, rating, random } = setting;
  const { goal, paces } = race.drawGoalAndPaces(setting);
  const startsAt =
    now +
    MATCHMAKING_SECONDS.least +
    Math.round(random() * (MATCHMAKING_SECONDS.most - MATCHMAKING_SECONDS.least));
  const rivals = drawRivals(paces, random);
  return { round, rating, startsAt, goal, rivals, score: 0, scoredAt: startsAt };
}

/**
 * Returns the first second from `from` to `to` at which `test` is true, or null. Once it is true,
 * `test` must stay true.
 */
function firstTimeWhen(from: number, to: number, test: (time: number) => boolean): number | null {
  if (to < from || !test(to)) return null;
  let [early, late] = [from, to];
  while (early < late) {
    const middle = Math.floor((early + late) / 2);
    if (test(middle)) late = middle;
    else early = middle + 1;
  }
  return late;
}

/**
 * A match at one moment. It needs no timer, because the rivals' scores are calculated from the time
 * whenever they are needed.
 */
export class Match {
  constructor(
    private readonly race: Race,
    readonly state: MatchState,
    readonly tables: pbMsg.ClientConfig,
    private readonly now: number,
  ) {
    if (!state.end) this.endIfDecidedByRivals();
  }

  get hasStarted(): boolean {
    return this.now >= this.state.startsAt;
  }
  get isOver(): boolean {
    return this.state.end !== undefined;
  }
  /** The time for which the rivals' scores are calculated: the present, or the end of the match. */
  get nowOrEnd(): number {
    return this.state.end?.at ?? this.now;
  }
  /** All scores: the player's first, then those of the rivals. */
  get scores(): number[] {
    return this.scoresAt(this.nowOrEnd);
  }
  get seats(): number[] {
    return [PLAYER_SEAT, ...this.state.rivals.map((_, index) => index + 1)];
  }

  /**
   * Raises the player's score, which never falls. It can still rise after the end: the game may not
   * have known of the end yet, and points that it has shown are not taken away. `scoredAt` is the
   * time when the player reached the score. It decides who has won, because the save may arrive
   * days later, when the rivals have reached the goal as well.
   */
  raiseScoreAndCheckEnd(score: number, scoredAt = 0): void {
    const { state, now } = this;
    const counted = Math.min(score, state.goal);
    if (!this.hasStarted || state.isPaid || counted <= state.score) return;
    if (this.race.hasRooms) {
      state.arrivals = [...(state.arrivals ?? []), ...Array(counted - state.score).fill(now)];
    }
    const reached = scoredAt > 0 ? Math.min(Math.max(scoredAt, state.scoredAt), now) : now;
    state.score = counted;
    state.scoredAt = now;
    const end = [reached, now].find((time) => this.isOverAt(time));
    if (end !== undefined && end < (state.end?.at ?? Infinity))
      state.end = { at: end, seat: PLAYER_SEAT };
  }

  /** Ends the match now as won or lost, even if the scores don't fit that result. */
  end(isWon: boolean): void {
    const { state, now } = this;
    if (isWon) state.goal = state.score;
    state.end = { at: now, seat: isWon ? PLAYER_SEAT : state.rivals.length };
  }

  /**
   * Returns when the player or rival in this seat reached this score, or null if that hasn't
   * happened. Also null for the player if the race has no rooms, because then only the rivals'
   * times are known.
   */
  reachedAt(seat: number, score: number): number | null {
    if (seat === PLAYER_SEAT) return this.state.arrivals?.[score - 1] ?? null;
    return firstTimeWhen(
      this.state.startsAt,
      this.nowOrEnd,
      (time) => this.scoreAt(seat, time) >= score,
    );
  }

  /**
   * Returns these seats (the player's is 0, then come the rivals), best first. If two are in the
   * same room or at the goal, the one that arrived first is ahead. In other ties, the lower seat
   * is.
   */
  seatsByRank(seats: readonly number[] = this.seats): number[] {
    const { goal } = this.state;
    const entries = seats.map((seat) => {
      const score = this.scoreAt(seat, this.nowOrEnd);
      const isTimed = score >= goal || (this.race.hasRooms && score > 0);
      const arrival = isTimed ? this.reachedAt(seat, score) : null;
      return { seat, score, arrival: arrival ?? this.nowOrEnd };
    });
    entries.sort((a, b) => b.score - a.score || a.arrival - b.arrival || a.seat - b.seat);
    return entries.map(({ seat }) => seat);
  }

  /** Returns the player's place among these seats, counted from 1. */
  playerPlace(seats: readonly number[] = this.seats): number {
    return this.seatsByRank(seats).indexOf(PLAYER_SEAT) + 1;
  }

  private endIfDecidedByRivals(): void {
    const at = firstTimeWhen(this.state.scoredAt, this.now, (time) => this.isOverAt(time));
    if (at === null) return;
    const seat = this.seats.find((one) => this.scoreAt(one, at) > this.scoreAt(one, at - 1));
    this.state.end = { at, seat: seat ?? PLAYER_SEAT };
  }

  private isOverAt(time: number): boolean {
    return this.race.isOver(this.scoresAt(time), this.state.goal);
  }

  private scoresAt(time: number): number[] {
    return this.seats.map((seat) => this.scoreAt(seat, time));
  }

  /**
   * Returns the score of a seat at `time`. For the player's own seat, it is always the latest
   * score.
   */
  private scoreAt(seat: number, time: number): number {
    const { rivals, startsAt, goal, score } = this.state;
    const rival = rivals[seat - 1];
    if (!rival) return score;
    const points = rivalPoints(rival, startsAt, time);
    return Math.min(this.race.scoreFor?.(points, this.tables) ?? points, goal);
  }
}
