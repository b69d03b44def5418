import type { Instrument, Note } from './sound';

/** Turns bars of written notes into played ones. */
export class Score {
  readonly notes: Note[] = [];

  constructor(
    readonly beatsPerMinute: number,
    /** How late every second eighth comes, as a share of an eighth: it lets the music sway. */
    readonly sway = 0.14,
  ) {}

  get barLength(): number {
    return (4 * 60) / this.beatsPerMinute;
  }

  /**
   * One text for each bar from `bar` on, with eight places for its eighths: "A4 . C5 . D5 . C5 A4".
   * A dot is nothing new; "F4+A4" are two at once.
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
    return (bar + (eighth + late) / 8) * this.barLength;
  }
}

/** Nobody plays all eighths alike. */
const accents = [1, 0.72, 0.86, 0.7, 0.94, 0.74, 0.84, 0.76];
