import type { Sound } from '../../../content/sounds/sound';
import { serve } from '../../run/threads';
import { encodeMp3 } from './mp3';
import { render } from './render';
import { encodeWav } from './wav';

export interface Played {
  readonly seconds: number;
  readonly ending: string;
  readonly bytes: Uint8Array;
}

/** Seconds from which a sound is music: worth a small file. */
const musicLength = 10;
/** No instrument has highs above 11 kHz. */
const rate = 24_000;
const musicKilobits = 40;

serve(async (sound: Sound): Promise<Played> => {
  const isMusic = (sound.loop ?? 0) > musicLength;
  const recording = render(sound, rate);
  return {
    seconds: recording.left.length / recording.rate,
    ...(isMusic
      ? { ending: '.mp3', bytes: encodeMp3(recording, musicKilobits) }
      : { ending: '.wav', bytes: encodeWav(recording) }),
  };
});
