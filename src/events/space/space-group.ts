import { PlayerPrefs } from '../../player/player-prefs';
import type { pbMsg } from '../../protocol/messages';
import { isOwnPlayer } from '../common/match/own-racer';

const LAST_SCORES = 'last_player_score';

interface LastScore {
  readonly score: number;
  /** From 0. */
  readonly rank: number;
}

/** The five of a stage as the server told of them last, and as the race screen showed them last. */
export class SpaceGroup {
  /** Best first. */
  private ranks: pbMsg.Rank[] = [];

  /** The player first, and the others in an order that stays, so that nobody changes lanes. */
  get members(): pbMsg.Rank[] {
    return this.ranks.toSorted(
      (a, b) => Number(isOwnPlayer(b)) - Number(isOwnPlayer(a)) || b.userId.localeCompare(a.userId),
    );
  }

  setRanks(ranks: readonly pbMsg.Rank[]): void {
    this.ranks = [...ranks];
  }

  /** Orders the group anew with this score of the player. Returns the place from 0, if it is known. */
  setOwnScore(score: number): number | null {
    const own = this.ranks.find(isOwnPlayer);
    if (!own) return null;
    own.value = score;
    // Ties keep their order: at the target that is the order of arrival.
    this.ranks.sort((a, b) => b.value - a.value);
    for (const [index, member] of this.ranks.entries()) member.rankId = index + 1;
    return own.rankId - 1;
  }

  /** By user id. A damaged preference counts as empty. */
  getLastScores(): Map<string, number> {
    try {
      const saved = Object.entries<LastScore>(JSON.parse(PlayerPrefs.getString(LAST_SCORES, '{}')));
      return new Map(saved.map(([userId, { score }]) => [userId, Number(score) || 0]));
    } catch {
      return new Map();
    }
  }

  saveLastData(): void {
    const shown = this.ranks.map(({ userId, value, rankId }) => [
      userId,
      { score: value, rank: rankId - 1 } satisfies LastScore,
    ]);
    PlayerPrefs.setString(LAST_SCORES, JSON.stringify(Object.fromEntries(shown)));
  }

  clear(): void {
    this.ranks = [];
    this.saveLastData();
  }
}
