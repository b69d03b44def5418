/**
 * The player's best score in each match. The server remembers it even if the record loses the run
 * for a while, such as after a restore, or if the game continues from an older copy. The match then
 * continues from that score.
 */
export class BestScores {
  private readonly scores = new Map<string, number>();

  note(match: string, score: number): void {
    this.scores.set(match, Math.max(this.bestIn(match), score));
  }

  bestIn(match: string): number {
    return this.scores.get(match) ?? 0;
  }
}
