import type { Instrument, Note } from './sound';

/** Turns written bars of music into notes with times. */
export class Score {
  readonly notes: Note[] = [];

  constructor(
    readonly beatsPerMinute: number,
    /**
     * How much later every second eighth is played, as a share of an eighth. It gives the music a
     * swing.
     */
    readonly sway = 0.14,
  ) {}

  get secondsPerBar(): number {
    return (4 * 60) / this.beatsPerMinute;
  }

  /**
   * Adds the bars of one instrument, starting with the bar number `bar`. Each text is a bar with
   * eight places for its eighths: "A4 . C5 . D5 . C5 A4". At a dot, no new note begins; "F4+A4" are
   * two notes at once.
   */
  write(on: Instrument, bar: number, bars: readonly string[], volume: number, side = 0): this {
    for (const [index, text] of bars.entries()) {
      for (const [place, names] of text.split(' ').entries()) {
        if (names === '.') continue;
        for (const pitch of names.split('+')) {
          this.notes.push({
            on,
            at: this.timeOf(bar + index, place),
            pitch,
            volume: volume * (accents[place] ?? 1),
            side,
          });
        }
      }
    }
    return this;
  }

  private timeOf(bar: number, eighth: number): number {
    const late = eighth % 2 === 1 ? this.sway : 0;
    return (bar + (eighth + late) / 8) * this.secondsPerBar;
  }
}

/** Volume of each eighth of a bar, because no musician plays them all equally loud. */
const accents = [1, 0.72, 0.86, 0.7, 0.94, 0.74, 0.84, 0.76];
