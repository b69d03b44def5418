/** A sound as it is played: notes on instruments, in a room. Times are seconds. */
export interface Sound {
  readonly notes: readonly Note[];
  /** Share of the echo, 0 to 1. */
  readonly room?: number;
  /** Loudest point, 0 to 1. */
  readonly peak?: number;
  /** Played in a circle of this length: what still sounds at the end goes on at the start. */
  readonly loop?: number;
}

export interface Note {
  readonly on: Instrument;
  readonly at: number;
  /** Name such as "C5" or "F#4", or a frequency. */
  readonly pitch: string | number;
  readonly volume?: number;
  /** −1 left, 1 right. */
  readonly side?: number;
}

/** Struck or plucked things: tones that die away, each at its own pace, and a breath of noise. */
export interface Instrument {
  /** Multiple of the pitch, volume, seconds until a thousandth is left. */
  readonly tones: readonly (readonly [ratio: number, volume: number, seconds: number])[];
  /** Seconds until full volume; the default is a soft mallet. */
  readonly attack?: number;
  /** Begins at this multiple of the pitch and settles within `seconds`. */
  readonly slide?: { readonly from: number; readonly seconds: number };
  readonly noise?: {
    readonly volume: number;
    readonly seconds: number;
    /** Middle of the band, in hertz, and how narrow it is: 0.5 broad, 8 a whistle. */
    readonly pitch: number;
    readonly narrow: number;
  };
}
