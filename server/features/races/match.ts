import type { pbMsg } from '../../../src/protocol/messages';
import type { Race, Setting } from './race';
import { drawRivals, type Rival, rivalPoints } from './rivals';

/** The player's seat; rivals have those from 1 up. */
export const PLAYER_SEAT = 0;

/** Seconds that the search for the others takes. */
export const MATCHMAKING_SECONDS = { least: 3, most: 8 };

/** What is stored of a match. */
export interface MatchState {
  readonly round: number;
  readonly rating: number;
  readonly startsAt: number;
  goal: number;
  readonly rivals: readonly Rival[];
  /** The player's, and when it last rose. */
  score: number;
  scoredAt: number;
  /** When it was decided, and by whose point. The rivals stand still from then on. */
  end?: { readonly at: number; readonly seat: number };
  /** In a race with rooms: when the player reached each, and those that the player holds. */
  arrivals?: number[];
  held?: number[];
  isPaid?: boolean;
  /** Of its prizes, once the run is over. A late save can show that it has earned more. */
  mailed?: readonly pbMsg.RewardItem[];
}

export function createMatchState(race: Race, setting: Setting, now: number): MatchState {
  const { round, rating, random } = setting;
  const { goal, paces } = race.setUp(setting);
  const startsAt =
    now +
    MATCHMAKING_SECONDS.least +
    Math.round(random() * (MATCHMAKING_SECONDS.most - MATCHMAKING_SECONDS.least));
  const rivals = drawRivals(paces, random);
  return { round, rating, startsAt, goal, rivals, score: 0, scoredAt: startsAt };
}

/** The first second from `from` to `to` at which `test` holds, as it then does for ever; else null. */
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

/** A match as it stands at one time. No timer drives it: what the rivals did is worked out when asked. */
export class Match {
  constructor(
    private readonly race: Race,
    readonly state: MatchState,
    readonly tables: pbMsg.ClientConfig,
    private readonly now: number,
  ) {
    if (!state.end) this.endIfRivalsDecided();
  }

  get hasStarted(): boolean {
    return this.now >= this.state.startsAt;
  }
  get isOver(): boolean {
    return this.state.end !== undefined;
  }
  /** The time that the rivals' scores are of. */
  get time(): number {
    return this.state.end?.at ?? this.now;
  }
  /** By seat. */
  get scores(): number[] {
    return this.scoresAt(this.time);
  }
  get seats(): number[] {
    return [PLAYER_SEAT, ...this.state.rivals.map((_, index) => index + 1)];
  }

  /**
   * The player's score never falls, and still rises after the end: the game may not have heard of
   * the end yet, and what it has shown as scored is not taken away. `scoredAt`: the save may come days later,
   * when the rivals are through as well.
   */
  raiseScore(score: number, scoredAt = 0): void {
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

  /** Ends it as it stands, whatever its goal was. */
  end(isWon: boolean): void {
    const { state, now } = this;
    if (isWon) state.goal = state.score;
    state.end = { at: now, seat: isWon ? PLAYER_SEAT : state.rivals.length };
  }

  /** When a racer reached a score; null when that is not known, or has not happened. */
  arrivalTime(seat: number, score: number): number | null {
    if (seat === PLAYER_SEAT) return this.state.arrivals?.[score - 1] ?? null;
    return firstTimeWhen(
      this.state.startsAt,
      this.time,
      (time) => this.scoreAt(seat, time) >= score,
    );
  }

  /** Best first. In a room and at the goal the earlier one is ahead; in other ties the lower seat is. */
  seatsByRank(seats: readonly number[] = this.seats): number[] {
    const { goal } = this.state;
    const entries = seats.map((seat) => {
      const score = this.scoreAt(seat, this.time);
      const isTimed = score >= goal || (this.race.hasRooms && score > 0);
      const arrival = isTimed ? this.arrivalTime(seat, score) : null;
      return { seat, score, arrival: arrival ?? this.time };
    });
    entries.sort((a, b) => b.score - a.score || a.arrival - b.arrival || a.seat - b.seat);
    return entries.map(({ seat }) => seat);
  }

  /** The player's among these seats, from 1. */
  playerPlace(seats: readonly number[] = this.seats): number {
    return this.seatsByRank(seats).indexOf(PLAYER_SEAT) + 1;
  }

  private endIfRivalsDecided(): void {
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

  private scoreAt(seat: number, time: number): number {
    const { rivals, startsAt, goal, score } = this.state;
    const rival = rivals[seat - 1];
    if (!rival) return score;
    const points = rivalPoints(rival, startsAt, time);
    return Math.min(this.race.scoreFor?.(points, this.tables) ?? points, goal);
  }
}
