import { host, type Voice } from '../host/host';
import { Component } from '../scene/component';
import { registered } from '../scene/registry';
import type { AudioClip } from './audio-clip';

/**
 * Plays one clip, such as music, and any number of short ones beside it. Without a clip, or after
 * its node is gone, it does nothing.
 */
@registered('AudioSource')
export class AudioSource extends Component {
  loop = false;

  private ownClip: AudioClip | null = null;
  private voice: Voice | null = null;
  private readonly oneShots = new Set<Voice>();

  get clip(): AudioClip | null {
    return this.ownClip;
  }
  set clip(value: AudioClip | null) {
    if (value === this.ownClip) return;
    this.stop();
    this.ownClip = value;
  }

  get playing(): boolean {
    return this.voice !== null;
  }

  /** From the start. */
  play(): void {
    this.stop();
    if (!this.ownClip || !this.isValid) return;
    this.voice = host().sound.play(this.ownClip.data, { loop: this.loop, volume: 1 });
    this.voice.onEnd = () => {
      this.voice = null;
    };
  }

  stop(): void {
    this.voice?.stop();
    this.voice = null;
  }

  /** `volume` is 0 to 1. */
  playOneShot(clip: AudioClip | null, volume = 1): void {
    if (!clip || !this.isValid) return;
    const voice = host().sound.play(clip.data, { loop: false, volume });
    this.oneShots.add(voice);
    voice.onEnd = () => this.oneShots.delete(voice);
  }

  override onDestroy(): void {
    this.stop();
    for (const voice of this.oneShots) voice.stop();
    this.oneShots.clear();
  }
}
