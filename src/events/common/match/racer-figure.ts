/** A racer on the screen. Its score counts up while a view animates the latest changes. */
export abstract class RacerFigure {
  userId: string | null = null;
  /** The score that the screen shows at this moment, between `from` and `to`. */
  score = 0;
  from = 0;
  to = 0;
  /** The shown place, counted from 0, or -1 before any place was shown. */
  place = -1;
  private finalPlace = 0;

  /** Assigns this figure to another racer. The score on the screen counts up from `startScore`. */
  protected assignUser(userId: string, startScore: number): void {
    this.userId = userId;
    this.score = startScore;
    this.place = -1;
  }

  prepareScoreAnimation(newScore: number, finalPlace: number): void {
    this.from = Math.min(this.score, newScore);
    this.to = newScore;
    this.finalPlace = finalPlace;
  }

  /** Sets the shown score to this share (0 to 1) of the way from `from` to `to`. */
  interpolateScore(share: number): void {
    this.score = this.from + (this.to - this.from) * share;
  }

  /**
   * Returns the place, counted from 0, by the scores that are shown. Equal scores are ranked by the
   * final places.
   */
  placeIndexAmong(figures: readonly RacerFigure[]): number {
    let place = 0;
    for (const { score, finalPlace } of figures) {
      if (score === this.score ? finalPlace < this.finalPlace : score > this.score) place++;
    }
    return place;
  }
}
