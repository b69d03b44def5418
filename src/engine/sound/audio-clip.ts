import type { SoundData } from '../host/host';

/** A sound that is ready to be played. */
export class AudioClip {
  constructor(
    readonly name: string,
    /** The sound in the form into which the host has decoded it. */
    readonly data: SoundData,
  ) {}
}
