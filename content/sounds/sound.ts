/** A sound as notes on instruments, in a room with an echo. Times are in seconds. */
export interface Sound {
  readonly notes: readonly Note[];
  /** Volume of the echo, from 0 to 1. */
  readonly room?: number;
  /** Volume of the loudest moment, from 0 to 1. */
  readonly peak?: number;
  /**
   * Length in seconds of a sound that repeats without a gap. Notes that still sound at its end
   * continue at its start.
   */
  readonly loop?: number;
}

export interface Note {
  readonly on: Instrument;
  readonly at: number;
  /** The note's name, such as "C5" or "F#4", or its frequency in hertz. */
  readonly pitch: string | number;
  readonly volume?: number;
  /** From −1 (left) to 1 (right). */
  readonly side?: number;
}

/**
 * An instrument that is struck or plucked. It consists of tones, each of which fades at its own
 * pace, and of some noise.
 */
export interface Instrument {
  /**
   * Overtones. `ratio` is a multiple of the note's pitch, and `seconds` the time until only a
   * thousandth of the volume is left.
   */
  readonly tones: readonly (readonly [ratio: number, volume: number, seconds: number])[];
  /** Seconds until the full volume is reached. The default sounds like a soft mallet. */
  readonly attack?: number;
  /** The note begins at `from` times its pitch and reaches the pitch within `seconds`. */
  readonly slide?: { readonly from: number; readonly seconds: number };
  readonly noise?: {
    readonly volume: number;
    readonly seconds: number;
    /**
     * `pitch` is the middle of the noise's frequency band in hertz. `narrow` is 0.5 for a broad
     * band and 8 for a whistle.
     */
    readonly pitch: number;
    readonly narrow: number;
  };
}
