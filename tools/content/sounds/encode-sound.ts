import type { Sound } from '../../../content/sounds/sound';
import { encodeMp3 } from './mp3';
import { renderSound } from './render';

export interface EncodedSound {
  readonly seconds: number;
  readonly bytes: Uint8Array;
}

/**
 * Samples per second. This rate can reproduce frequencies of up to 12 kHz, which is enough because
 * no instrument has any above 11 kHz.
 */
const rate = 24_000;
const kilobits = 40;

export function encodeSound(sound: Sound): EncodedSound {
  const recording = renderSound(sound, rate);
  return {
    seconds: recording.left.length / recording.rate,
    bytes: encodeMp3(recording, kilobits),
  };
}
