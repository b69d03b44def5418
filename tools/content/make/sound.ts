import type { AudioData } from '../../../src/engine/assets/format';
import { Threads } from '../../run/threads';
import type { Played } from '../sounds/play';
import type { Maker } from './made';

/** Sounds are played beside each other; each thread reads the source by itself. */
const players = new Threads<string, Played>(new URL('../sounds/play.ts', import.meta.url));

export const make: Maker<unknown> = async (_, file) => {
  const { seconds, ending, bytes } = await players.run(file);
  return { data: { duration: seconds } satisfies AudioData, files: [{ ending, bytes }] };
};
