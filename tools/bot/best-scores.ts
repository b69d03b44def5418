/**
 * How far the player has come in each match. The server still knows that when the record has lost the
 * run for a while, as after a restore, or goes on from an older copy: the match goes on from there.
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
