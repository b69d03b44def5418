import type { SoundData } from '../host/host';

/** A sound, ready to be played. */
export class AudioClip {
  constructor(
    readonly name: string,
    /** What the host made of it. */
    readonly data: SoundData,
  ) {}
}
