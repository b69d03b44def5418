/**
 * The player's best score in each match. The server remembers these scores even if the player's
 * record lacks the match for a while, such as after a restore, or if the game continues from an
 * older copy of the record. The match then continues from the score that the server knows.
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
