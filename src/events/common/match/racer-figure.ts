/** A racer on the screen, whose score counts up while a view plays what has happened. */
export abstract class RacerFigure {
  userId: string | null = null;
  /** What is shown now. */
  score = 0;
  from = 0;
  to = 0;
  /** From 0; -1 before the first is shown. */
  place = -1;
  private finalPlace = 0;

  /** Another racer takes this figure, and sets out from `score`. */
  protected assignRacer(userId: string, score: number): void {
    this.userId = userId;
    this.score = score;
    this.place = -1;
  }

  setGoal(score: number, finalPlace: number): void {
    this.from = Math.min(this.score, score);
    this.to = score;
    this.finalPlace = finalPlace;
  }

  /** Counts up to this share of the way. */
  countUpTo(share: number): void {
    this.score = this.from + (this.to - this.from) * share;
  }

  /** By the scores that are shown; on equal ones as at the end. */
  placeAmong(figures: readonly RacerFigure[]): number {
    let place = 0;
    for (const { score, finalPlace } of figures) {
      if (score === this.score ? finalPlace < this.finalPlace : score > this.score) place++;
    }
    return place;
  }
}
