import type { Sound } from '../../../content/sounds/sound';
import type { AudioData } from '../../../src/engine/assets/format';
import { Threads } from '../../run/threads';
import type { Played } from '../sounds/play';
import type { Maker } from './made';

/** Sounds are played beside each other. */
const players = new Threads<Sound, Played>(new URL('../sounds/play.ts', import.meta.url));

export const make: Maker<Sound> = async (sound) => {
  const { seconds, bytes } = await players.run(sound);
  return { data: { duration: seconds } satisfies AudioData, files: [{ ending: '.mp3', bytes }] };
};
