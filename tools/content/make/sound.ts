import type { Sound } from '../../../content/sounds/sound';
import type { AudioData } from '../../../src/engine/assets/format';
import { inWorker } from '../../run/workers';
import type { playSound } from '../sounds/play-sound';
import type { Maker } from './made';

const playInWorker = inWorker<typeof playSound>(
  new URL('../sounds/play-sound.ts', import.meta.url),
  'playSound',
);

export const make: Maker<Sound> = async (sound) => {
  const { seconds, bytes } = await playInWorker(sound);
  return { data: { duration: seconds } satisfies AudioData, files: [{ ending: '.mp3', bytes }] };
};
