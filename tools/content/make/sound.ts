/*
 * Has a worker encode the sound, then puts its duration into the index and its bytes into an MP3
 * file.
 */
import type { Sound } from '../../../content/sounds/sound';
import type { AudioData } from '../../../src/engine/assets/format';
import { inWorker } from '../../run/workers';
import type { encodeSound } from '../sounds/encode-sound';
import type { Maker } from './made';

/**
 * The function is named by a string, because only its type is imported here.
 */
const encodeInWorker = inWorker<typeof encodeSound>(
  new URL('../sounds/encode-sound.ts', import.meta.url),
  'encodeSound',
);

export const make: Maker<Sound> = async (sound) => {
  const { seconds, bytes } = await encodeInWorker(sound);
  return { data: { duration: seconds } satisfies AudioData, files: [{ ending: '.mp3', bytes }] };
};
