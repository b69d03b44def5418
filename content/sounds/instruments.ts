import type { Instrument } from './sound';

/** Wooden bars over warm tubes: the typical sound of the lane. */
export const marimba: Instrument = {
  tones: [
    [1, 1, 1.1],
    [3.93, 0.22, 0.22],
    [9.2, 0.07, 0.08],
  ],
  noise: { volume: 0.12, seconds: 0.03, pitch: 900, narrow: 0.7 },
};

/** Small bells, for anything that the player wins. */
export const celesta: Instrument = {
  tones: [
    [1, 1, 1.3],
    [2, 0.28, 0.8],
    [4.02, 0.14, 0.35],
    [6.8, 0.03, 0.15],
  ],
  attack: 0.004,
};

/** A plucked silk string. */
export const zither: Instrument = {
  tones: [
    [1, 1, 1.6],
    [2.001, 0.5, 1.1],
    [3.003, 0.3, 0.7],
    [4.007, 0.16, 0.5],
    [5.013, 0.09, 0.35],
    [6.02, 0.05, 0.25],
  ],
  attack: 0.002,
  slide: { from: 1.012, seconds: 0.05 },
};

/** Round and low, felt more than heard. */
export const bass: Instrument = {
  tones: [
    [1, 0.85, 1.4],
    // Small speakers are silent below 200 hertz. These overtones let their listeners hear what the
    // bass plays.
    [2, 0.55, 0.9],
    [3, 0.28, 0.5],
    [4, 0.1, 0.3],
  ],
  attack: 0.012,
};

/** Long, soft chords in the background. */
export const pad: Instrument = {
  tones: [
    [1, 1, 4.5],
    [1.004, 0.8, 4.5],
    [2, 0.22, 3],
    [3, 0.05, 2],
  ],
  attack: 0.5,
};

export const brush: Instrument = {
  tones: [],
  attack: 0.02,
  noise: { volume: 1, seconds: 0.16, pitch: 4200, narrow: 0.6 },
};

export const shaker: Instrument = {
  tones: [],
  attack: 0.012,
  noise: { volume: 1, seconds: 0.07, pitch: 6200, narrow: 1.2 },
};

/** A drop of water. Its pitch jumps up as it falls. */
export const bubble: Instrument = {
  tones: [
    [1, 1, 0.16],
    [2, 0.12, 0.08],
  ],
  attack: 0.003,
  slide: { from: 0.55, seconds: 0.05 },
};

/** A knuckle that knocks on wood. */
export const knock: Instrument = {
  tones: [
    [1, 1, 0.12],
    [1.58, 0.5, 0.07],
    [2.7, 0.2, 0.04],
  ],
  attack: 0.001,
  noise: { volume: 0.35, seconds: 0.025, pitch: 1400, narrow: 0.8 },
};

/** Air that rushes past a moving thing. */
export const whoosh: Instrument = {
  tones: [],
  attack: 0.07,
  noise: { volume: 1, seconds: 0.28, pitch: 1100, narrow: 0.9 },
};

/** A cat's meow: a nasal tone that swells and fades. */
export const meow: Instrument = {
  tones: [
    [1, 1, 0.9],
    [2, 0.7, 0.7],
    [3, 0.5, 0.5],
    [4, 0.2, 0.35],
  ],
  attack: 0.09,
  slide: { from: 1.35, seconds: 0.4 },
};

/** An animal that says one syllable. Its pitch rises a little, as in a friendly greeting. */
export const voice: Instrument = {
  tones: [
    [1, 1, 0.34],
    [2, 0.5, 0.26],
    [3, 0.24, 0.18],
    [4, 0.08, 0.12],
  ],
  attack: 0.03,
  slide: { from: 0.84, seconds: 0.09 },
};
