import { PlayerPrefs } from '../../player/player-prefs';
import type { pbMsg } from '../../protocol/messages';
import { isOwnPlayer } from '../common/match/own-racer';

const LAST_SCORES = 'last_player_score';

interface LastScore {
  readonly score: number;
  /** Place in the race, counted from 0. */
  readonly rank: number;
}

/**
 * The five players of a stage, as the server last reported them, and as the race window last showed
 * them.
 */
export class SpaceGroup {
  /** Sorted by place, best first. */
  private ranks: pbMsg.Rank[] = [];

  /**
   * The racers of the group, with the player first. The others always keep the same order, so that
   * nobody changes lanes.
   */
  get members(): pbMsg.Rank[] {
    return this.ranks.toSorted(
      (a, b) => Number(isOwnPlayer(b)) - Number(isOwnPlayer(a)) || b.userId.localeCompare(a.userId),
    );
  }

  setRanks(ranks: readonly pbMsg.Rank[]): void {
    this.ranks = [...ranks];
  }

  /** The player's place, counted from 0, or null if the group isn't known yet. */
  get ownPlaceIndex(): number | null {
    const own = this.ranks.find(isOwnPlayer);
    return own ? own.rankId - 1 : null;
  }

  updatePlaces(ownScore: number): void {
    const own = this.ranks.find(isOwnPlayer);
    if (!own) return;
    own.value = ownScore;
    // Players with equal scores keep their order. So among those who have reached the target, the
    // first to arrive stays in front.
    this.ranks.sort((a, b) => b.value - a.value);
    for (const [index, member] of this.ranks.entries()) member.rankId = index + 1;
  }

  /**
   * Returns the scores that the race window showed last, by user id. Damaged saved data counts as
   * empty.
   */
  getLastScores(): Map<string, number> {
    try {
      const saved = Object.entries<LastScore>(JSON.parse(PlayerPrefs.getString(LAST_SCORES, '{}')));
      return new Map(saved.map(([userId, { score }]) => [userId, Number(score) || 0]));
    } catch {
      return new Map();
    }
  }

  /** Saves the current scores and places, so that `getLastScores` returns them later. */
  saveLastData(): void {
    const shown = this.ranks.map(({ userId, value, rankId }) => [
      userId,
      { score: value, rank: rankId - 1 } satisfies LastScore,
    ]);
    PlayerPrefs.setString(LAST_SCORES, JSON.stringify(Object.fromEntries(shown)));
  }

  clearRanksAndLastScores(): void {
    this.ranks = [];
    this.saveLastData();
  }
}
