/*
 * Turns a list of notes into two channels of samples. Each note is drawn by itself as fading sine
 * waves and filtered noise, then added to the shared channels at its time and side. Reverb,
 * scaling and trimming then change those channels in place, and each of these steps relies on the
 * one before it.
 */
import type { Instrument, Note, Sound } from '../../../content/sounds/sound';
import { Filter } from './filter';
import { addReverb } from './room';

/**
 * Both channels have the same length, which the encoders rely on when they average them by index.
 */
export interface Recording {
  readonly rate: number;
  readonly left: Float32Array;
  readonly right: Float32Array;
}

/** Calculates the samples of a sound. The same description always gives the same samples. */
export function renderSound(sound: Sound, rate: number): Recording {
  const { notes, room = 0.12, peak = 0.5, loop } = sound;
  // A loop keeps exactly its own length. Other sounds get extra time for echoes, 0.24 seconds with
  // the default room.
  const length = Math.ceil((loop ?? secondsOfNotes(notes) + room * 2) * rate);
  const left = new Float32Array(length);
  const right = new Float32Array(length);
  for (const note of notes) {
    const played = renderNote(note, rate);
    const start = Math.round(note.at * rate);
    // Maps a side from -1 to 1 to an angle from 0 to 90 degrees. The middle gives both channels
    // about 0.71. The squares of both factors add up to 1, so a note keeps its power wherever it
    // is placed.
    const turn = (((note.side ?? 0) + 1) * Math.PI) / 4;
    const [toLeft, toRight] = [Math.cos(turn), Math.sin(turn)];
    for (let i = 0; i < played.length; i++) {
      let place = start + i;
      if (place >= length) {
        if (!loop) break;
        // What rings past the end of a loop sounds at its start, where the next round needs it.
        place %= length;
      }
      const value = played[i] as number;
      left[place] = (left[place] as number) + value * toLeft;
      right[place] = (right[place] as number) + value * toRight;
    }
  }
  addReverb(left, right, rate, room, loop !== undefined);
  // Must follow the reverb, which changes the loudest point, and precede the search for the end,
  // whose limit is a share of `peak`.
  normalise(left, right, peak);
  if (loop) return { rate, left, right };
  const end = findAudibleEnd(left, right, peak * 0.006);
  // These are views of the same memory, so the fade changes `left` and `right` too.
  const kept = { rate, left: left.subarray(0, end), right: right.subarray(0, end) };
  fadeOut(kept.left, kept.right, rate);
  return kept;
}

/**
 * The maximum of no notes is -Infinity, so a sound without notes needs a `loop` to have a valid
 * length.
 */
const secondsOfNotes = (notes: readonly Note[]): number =>
  Math.max(...notes.map(({ at, on }) => at + ringingSeconds(on)));

const ringingSeconds = ({ tones, noise, attack = softMallet }: Instrument): number =>
  attack + Math.max(noise?.seconds ?? 0, ...tones.map(([, , seconds]) => seconds));

const softMallet = 0.003;

function renderNote(note: Note, rate: number): Float32Array {
  const { on: instrument, volume = 1 } = note;
  const { tones, noise, slide, attack = softMallet } = instrument;
  const pitch = typeof note.pitch === 'number' ? note.pitch : frequencyOfPitch(note.pitch);
  const samples = new Float32Array(Math.ceil(ringingSeconds(instrument) * rate));

  for (const [ratio, strength, seconds] of tones) {
    const target = pitch * ratio;
    // A frequency above half the sample rate would be heard as a lower, wrong tone.
    if (target > rate * 0.45) continue;
    const fade = decayPerSample(seconds, rate);
    let power = strength * volume;
    // A slide starts at `from` times the pitch. With 2 it begins an octave too high, and after
    // `slide.seconds` only about 3 % of that bend is left.
    let bend = slide ? slide.from - 1 : 0;
    const settle = slide ? decayPerSample(slide.seconds * 2, rate) : 0;
    let phase = 0;
    for (let i = 0; i < samples.length && power > 1e-5; i++) {
      samples[i] = (samples[i] as number) + Math.sin(phase) * power;
      // The phase is summed step by step because the frequency changes during a slide. Computing
      // it from the time alone would not follow the bend correctly.
      phase += (2 * Math.PI * target * (1 + bend)) / rate;
      power *= fade;
      bend *= settle;
    }
  }

  if (noise) {
    const filter = Filter.bandPass(noise.pitch, noise.narrow, rate);
    const fade = decayPerSample(noise.seconds, rate);
    let power = noise.volume * volume;
    // The seed depends only on the note's time, so noise is repeatable: a note at 1.5 seconds
    // starts from 1501.
    let seed = Math.round(note.at * 1000) + 1;
    for (let i = 0; i < samples.length && power > 1e-5; i++) {
      // `| 0` keeps the seed a signed 32-bit number, so dividing it by 2 ** 31 gives values from
      // -1 to just below 1.
      seed = (Math.imul(seed, 1664525) + 1013904223) | 0;
      samples[i] = (samples[i] as number) + filter.processSample((seed / 2 ** 31) * power);
      power *= fade;
    }
  }

  // The start swells from zero, which avoids a click. At 24,000 samples a second, the default
  // attack takes 72 samples, and sample 36 has half its strength.
  const rise = Math.max(1, Math.round(attack * rate));
  for (let i = 0; i < rise && i < samples.length; i++) {
    samples[i] = (samples[i] as number) * Math.sin((i / rise) * (Math.PI / 2)) ** 2;
  }
  return samples;
}

/**
 * Returns the factor by which a tone fades with each sample, so that a thousandth of it is left
 * after `seconds`.
 */
const decayPerSample = (seconds: number, rate: number): number => 0.001 ** (1 / (seconds * rate));

const steps: Readonly<Record<string, number>> = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };

export function frequencyOfPitch(name: string): number {
  const [, letter = '', sign, octave] = /^([A-G])([#b]?)(\d)$/.exec(name) ?? [];
  const step = steps[letter];
  if (step === undefined) throw new Error(`"${name}" is not a pitch. Write it like "F#4"`);
  const shift = sign === '#' ? 1 : sign === 'b' ? -1 : 0;
  // Counts semitones from A4, which is 440 Hz. "F#4" is 5 + 1 - 9 = -3 semitones away, so about
  // 370 Hz.
  return 440 * 2 ** ((step + shift - 9) / 12 + Number(octave) - 4);
}

/**
 * Scales the sound so that its loudest point reaches `peak`. Single high points are rounded off
 * instead of cut.
 */
function normalise(left: Float32Array, right: Float32Array, peak: number): void {
  let highest = 0;
  for (const channel of [left, right]) {
    for (const value of channel) highest = Math.max(highest, Math.abs(value));
  }
  // Silence stays as it is, because dividing by zero would fill it with NaN.
  if (highest === 0) return;
  // One gain for both channels keeps their balance. The highest value becomes 1.25 before `tanh`,
  // so a value half as high ends at about 0.65 of `peak`, not 0.5.
  const gain = 1.25 / highest;
  for (const channel of [left, right]) {
    for (let i = 0; i < channel.length; i++) {
      channel[i] = (Math.tanh((channel[i] as number) * gain) / Math.tanh(1.25)) * peak;
    }
  }
}

function findAudibleEnd(left: Float32Array, right: Float32Array, least: number): number {
  let end = left.length;
  while (end > 0 && Math.abs((left[end - 1] as number) + (right[end - 1] as number)) < least) end--;
  return end;
}

function fadeOut(left: Float32Array, right: Float32Array, rate: number): void {
  const length = Math.min(left.length, Math.round(rate * 0.04));
  for (const channel of [left, right]) {
    for (let i = 0; i < length; i++) {
      // Counts back from the last sample, which becomes exactly 0.
      const place = channel.length - 1 - i;
      channel[place] = (channel[place] as number) * (i / length);
    }
  }
}
